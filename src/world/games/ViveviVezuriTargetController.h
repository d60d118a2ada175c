#pragma once
#include "dungeon/DungeonPlaceableBehaviour.h"

struct CollisionData;

// A target of the shooting gallery. It hides until the game begins.
class ViveviVezuriTargetController : public DungeonPlaceableBehaviour {
public:
    Ref<GameObject> HitVFX;
    Ref<Renderer> ShadowRenderer;
    Ref<GameObject> Sparkles;
    bool IsBroken = false;  // hit or gone

    void Activate();
    void ExplodeJoyously();
    void DisappearSadly();
    // After a bullet that hit nothing.
    void Mock();

    void WhenStarted() override;

private:
    Routine HandleActivation();
    void HandleRigidbodyCollision(CollisionData* collision);
    void Show(bool isVisible);
    void Vanish();
};
