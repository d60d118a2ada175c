#pragma once
#include "dungeon/DungeonPlaceableBehaviour.h"
#include "items/IPlayerInteractable.h"

class InteractableLock;
struct CollisionData;

// A door that its locks keep shut. Projectiles that are keys open them, too.
class InteractableDoorController : public DungeonPlaceableBehaviour, public IPlayerInteractable {
public:
    std::vector<Ref<InteractableLock>> WorldLocks;
    bool OpensAutomaticallyOnUnlocked = false;

    bool IsValidForUse() const;

    GameObject* InstantiateObject(RoomHandler* targetRoom, IntVector2 location, bool deferConfiguration = false,
                                  int assignedPathIDx = -1, int assignedPathStartNode = -1) override;
    float GetDistanceToPoint(Vector2 point) override;
    void OnEnteredRange(PlayerController* interactor) override;
    void OnExitRange(PlayerController* interactor) override;
    void Interact(PlayerController* interactor) override;
    InputFunctionInteractKeyType GetInteractKeyType() override;

    void WhenStarted() override;
    void EachFrame() override;

private:
    void HandleHit(CollisionData* collision);
    void Open();

    bool m_hasOpened = false;
};
