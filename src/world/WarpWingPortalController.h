#pragma once
#include "core/OrvikBehaviour.h"
#include "items/IPlayerInteractable.h"

class RoomHandler;
class RuntimeRoomExitData;

// A portal between two wings of a floor.
class WarpWingPortalController : public OrvikBehaviour, public IPlayerInteractable {
public:
    bool UsesTriggerZone = false;
    Ref<WarpWingPortalController> pairedPortal;
    Ref<RoomHandler> parentRoom;
    Ref<RuntimeRoomExitData> parentExit;
    float FailChance = 0;  // to come out of the next one
    Ref<WarpWingPortalController> failPortal;

    float GetDistanceToPoint(Vector2 point) override;
    void OnEnteredRange(PlayerController* interactor) override;
    void OnExitRange(PlayerController* interactor) override;
    void Interact(PlayerController* interactor) override;
    InputFunctionInteractKeyType GetInteractKeyType() override;
};
