/*
 * Declares a placeable thing that players can interact with and that carries one texture.
 */
#pragma once
#include "dungeon/DungeonPlaceableBehaviour.h"
#include "items/IPlayerInteractable.h"

class Texture;

// Makes the player who steps into it look like stars.
class ParadoxPortalController : public DungeonPlaceableBehaviour, public IPlayerInteractable {
public:
    Ref<Texture> CosmicTex;

    float GetDistanceToPoint(Vector2 point) override;
    // Coming near and going away change nothing here; there is no outline or other state to undo.
    void OnEnteredRange(PlayerController* interactor) override {}
    void OnExitRange(PlayerController* interactor) override {}
    void Interact(PlayerController* interactor) override;
    InputFunctionInteractKeyType GetInteractKeyType() override;
};
