#pragma once
#include "dungeon/DungeonPlaceableBehaviour.h"
#include "items/UsualInteractable.h"
#include "state/IUsableOnce.h"

class Texture;

// Makes the primary player, who steps into it, look like stars, and closes behind him.
class ParadoxPortalController : public DungeonPlaceableBehaviour, public UsualInteractable, public IUsableOnce {
public:
    Ref<Texture> CosmicTex;

    float GetDistanceToPoint(Vector2 point) override;
    void OnEnteredRange(PlayerController* interactor) override {}
    void OnExitRange(PlayerController* interactor) override {}
    void Interact(PlayerController* interactor) override;

    bool IsUsedUp() const override { return m_used; }
    void UseUp() override;

private:
    void Close();
    Routine HandleDestroy();

    bool m_used = false;
};
