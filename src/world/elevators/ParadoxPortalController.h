#pragma once
#include "dungeon/DungeonPlaceableBehaviour.h"
#include "items/UsualInteractable.h"

class Texture;

// Makes the primary player, who steps into it, look like stars, and closes behind him.
class ParadoxPortalController : public DungeonPlaceableBehaviour, public UsualInteractable {
public:
    Ref<Texture> CosmicTex;

    float GetDistanceToPoint(Vector2 point) override;
    void OnEnteredRange(PlayerController* interactor) override {}
    void OnExitRange(PlayerController* interactor) override {}
    void Interact(PlayerController* interactor) override;

private:
    Routine HandleDestroy();

    bool m_used = false;
};
