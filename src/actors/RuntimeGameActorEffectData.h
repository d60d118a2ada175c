#pragma once
#include "core/Tuple.h"
#include "engine/Core.h"

class GameActor;
class spkBaseSprite;
class spkSpriteAnimationClip;
class spkSpriteAnimator;

// The state of one status effect on one actor. The effect itself is shared by all actors that carry it.
class RuntimeGameActorEffectData : public Object {
public:
    Ref<GameActor> actor;
    float elapsed = 0;      // seconds of the effect's own time
    float tickCounter = 0;  // seconds since it was applied
    float accumulator = 0;  // build-up
    Ref<spkBaseSprite> instanceOverheadVFX;
    std::vector<Tuple<Ref<GameObject>, float>> vfxObjects;  // each with its angle
    bool destroyVfx = false;

    // What the effect does at events of the actor, to which it subscribes the methods below.
    std::function<void(Vector2& voluntaryVelocity, Vector2& involuntaryVelocity)> MovementModifier;
    std::function<void(Vector2 deathDirection)> OnActorPreDeath;
    std::function<void(spkSpriteAnimator* animator, spkSpriteAnimationClip* clip)> OnFlameAnimationCompleted;

    void ModifyMovement(Vector2& voluntaryVelocity, Vector2& involuntaryVelocity) {
        MovementModifier(voluntaryVelocity, involuntaryVelocity);
    }
    void HandleActorPreDeath(Vector2 deathDirection) { OnActorPreDeath(deathDirection); }
    void HandleFlameAnimationCompleted(spkSpriteAnimator* animator, spkSpriteAnimationClip* clip) {
        OnFlameAnimationCompleted(animator, clip);
    }
};
