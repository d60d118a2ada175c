#pragma once
#include "core/OrvikBehaviour.h"
#include "items/IPlayerInteractable.h"

// A ladder to a certain place of the floor, usually its entrance.
class UsableBasicWarp : public OrvikBehaviour, public IPlayerInteractable {
public:
    bool IsRatTrapdoorLadder = false;
    bool IsHelicopterLadder = false;

    Routine HandleWarpCooldown(Ref<PlayerController> player);

    float GetDistanceToPoint(Vector2 point) override;
    void OnEnteredRange(PlayerController* interactor) override;
    void OnExitRange(PlayerController* interactor) override;
    void Interact(PlayerController* interactor) override;
    InputFunctionInteractKeyType GetInteractKeyType() override;
};
