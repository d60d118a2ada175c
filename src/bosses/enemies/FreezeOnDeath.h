#pragma once
#include "core/OrvikBehaviour.h"

class spkSpriteAnimationClip;
struct CollisionData;

// Leaves a frozen statue of the enemy, until a shot or a rolling player shatters it.
class FreezeOnDeath : public OrvikBehaviour {
public:
    std::string deathFreezeAnim;
    std::string deathShatterAnim;
    std::string deathInstantShatterAnim;  // when a player rolls into it
    Ref<GameObject> shatterVfx;           // on the frame "vfx"

    bool IsDeathFrozen = false;

    // Nothing shatters the statue any more.
    void HandleDisintegration();

    void WhenStarted() override;
    void WhenDestroyed() override;

private:
    void HandlePreDeath(Vector2 direction);
    void HandleCollision(CollisionData* collision);
    void DoFullDeath(const std::string& deathAnim);
    void HandleAnimationEvent(spkSpriteAnimator* animator, spkSpriteAnimationClip* clip, int frame);
    void HandleAnimationCompleted(spkSpriteAnimator* animator, spkSpriteAnimationClip* clip);
    void LeaveCorpses();
};
