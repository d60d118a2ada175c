#pragma once
#include "dungeon/DungeonPlaceableBehaviour.h"
#include "dungeon/IPlaceConfigurable.h"
#include "items/IPlayerInteractable.h"

// The pad to which players teleport through the map, once its room is clear, and from which they can return.
class TeleporterController : public DungeonPlaceableBehaviour, public IPlaceConfigurable, public IPlayerInteractable {
public:
    Ref<GameObject> teleporterIcon;
    Ref<GameObject> teleportDepartureVFX;
    Ref<GameObject> teleportArrivalVFX;
    Ref<GameObject> onetimeActivateVFX;
    Ref<GameObject> extantActiveVFX;
    Ref<spkSpriteAnimator> portalVFX;

    // Whether it offers the way back.
    void SetReturnActive();
    void ClearReturnActive();

    void ConfigureOnPlacement(RoomHandler* room) override;
    float GetDistanceToPoint(Vector2 point) override;
    void OnEnteredRange(PlayerController* interactor) override;
    void OnExitRange(PlayerController* interactor) override;
    void Interact(PlayerController* interactor) override;
    InputFunctionInteractKeyType GetInteractKeyType() override;
};
