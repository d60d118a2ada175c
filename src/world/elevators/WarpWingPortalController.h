#pragma once
#include "core/OrvikBehaviour.h"
#include "items/UsualInteractable.h"

class RoomHandler;
class RuntimeRoomExitData;
struct CollisionData;

// A portal between two wings of a floor. In the rat's lair only one way on is right, and all others lead back.
class WarpWingPortalController : public OrvikBehaviour, public UsualInteractable {
public:
    bool UsesTriggerZone = false;
    Ref<WarpWingPortalController> pairedPortal;  // itself when it leads nowhere
    Ref<RoomHandler> parentRoom;
    Ref<RuntimeRoomExitData> parentExit;
    float FailChance = 0;  // to come out of the next one
    Ref<WarpWingPortalController> failPortal;

    void Interact(PlayerController* interactor) override { DoTeleport(interactor); }

    void WhenStarted() override;
    void EachFrame() override { m_justUsed = false; }

private:
    bool IsInReach() const override { return !UsesTriggerZone && !IsDead(); }
    float OutlineDistance() const override { return 0.1f; }
    bool IsDead() const { return !pairedPortal || pairedPortal == this; }
    Routine Begin();
    void HandleTriggerEntered(SpeculativeRigidbody* body, SpeculativeRigidbody* source, CollisionData* collisionData);
    void DoTeleport(PlayerController* player);
    Routine PlayArrival(Ref<WarpWingPortalController> destination);
    Routine BlockFor(float seconds);

    void SetUpRatWay();
    void AttachFailRoom();
    static RoomHandler* FindRoom(std::string_view name);
    static WarpWingPortalController* FindWestPortal(std::string_view roomName);

    bool m_justUsed = false;
};
