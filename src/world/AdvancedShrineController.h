/*
 * Declares a shrine that is a placeable of the dungeon, is told its room through
 * IPlaceConfigurable and is used by players through IPlayerInteractable.
 */
#pragma once
#include "dungeon/DungeonPlaceableBehaviour.h"
#include "dungeon/IPlaceConfigurable.h"
#include "items/IPlayerInteractable.h"

// A shrine that takes something and gives something.
class AdvancedShrineController : public DungeonPlaceableBehaviour,
                                 public IPlayerInteractable,
                                 public IPlaceConfigurable {
public:
    bool IsBlankShrine = false;  // gives chests for blanks
    // Not an override like the methods below, so a caller needs the shrine's own type.
    void OnBlank();

    void ConfigureOnPlacement(RoomHandler* room) override;
    float GetDistanceToPoint(Vector2 point) override;
    void OnEnteredRange(PlayerController* interactor) override;
    void OnExitRange(PlayerController* interactor) override;
    void Interact(PlayerController* interactor) override;
    InputFunctionInteractKeyType GetInteractKeyType() override;
};
