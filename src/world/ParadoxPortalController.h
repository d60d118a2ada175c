#pragma once
#include "dungeon/DungeonPlaceableBehaviour.h"
#include "items/IPlayerInteractable.h"

class Texture;

// A portal that gives a player who steps into it the look and the equipment of a stranger.
class ParadoxPortalController : public DungeonPlaceableBehaviour, public IPlayerInteractable {
public:
    Ref<Texture> CosmicTex;  // what the player then looks like

    float GetDistanceToPoint(Vector2 point) override;
    void OnEnteredRange(PlayerController* interactor) override {}
    void OnExitRange(PlayerController* interactor) override {}
    void Interact(PlayerController* interactor) override;
    InputFunctionInteractKeyType GetInteractKeyType() override;
};
