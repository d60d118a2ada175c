#pragma once
#include "core/OrvikBehaviour.h"
#include "world/effects/GlobalSparksDoer.h"
#include "world/effects/VFXPool.h"

class PixelCollider;

// Circles around the target, swarms about it, sticks in it like a dart, or is lodged in it on a grid.
ENUM(BuffVFXAnimatorBuffAnimationStyle, CIRCLE = 0, SWARM = 1, PIERCE = 2, TETRIS = 3);

// Moves the effect of a buff with the actor that carries it, and ends with him or when the buff drops it.
class BuffVFXAnimator : public OrvikBehaviour {
public:
    using BuffAnimationStyle = BuffVFXAnimatorBuffAnimationStyle;

    BuffAnimationStyle animationStyle = BuffAnimationStyle::CIRCLE;
    float motionPeriod = 1;  // seconds for a lap
    float ChanceOfApplication = 1;
    bool persistsOnDeath = true;  // as debris
    float AdditionalPierceDepth = 0;
    // What remains when the target is gone. The second one flies off if it is debris.
    bool UsesVFXToSpawnOnDeath = false;
    VFXPool VFXToSpawnOnDeath;
    Ref<GameObject> NonPoolVFX;
    bool DoesSparks = false;
    GlobalSparksModule SparksModule;

    float parametricStartPoint = 0;  // 0 to 1 of a lap
    bool ForceFailure = false;       // it ends in the next frame

    void Initialize(GameActor* target);
    // Sticks out against the direction of the shot.
    void InitializePierce(GameActor* target, Vector2 sourceVec);
    void ForceDrop() { ForceFailure = true; }
    void ClearData();

    void EachFrame() override;
    void OnDespawned() override { ClearData(); }

private:
    void Attach(GameActor* target);
    const PixelCollider* TargetHitbox() const;
    float HalfWidth() const;
    // A random point of the hitbox, with the way to the middle by the sprite's own depth.
    Vector2 PickPoint(Vector2& outward) const;
    void Pierce();
    void Lodge();
    void Place(float angle);
    void EmitSparks();
    std::optional<Vector2> PositionOnTarget() const;
    void LeaveRemains() const;

    bool m_initialized = false;
    Ref<GameActor> m_target;
    float m_elapsed = 0;
    Vector2 m_hitboxOriginOffset;  // from the lower left corner of the hitbox
    float m_sparksAccum = 0;       // owed
};
