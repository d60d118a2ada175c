#pragma once
#include "bulletscript/BulletScriptSelector.h"
#include "core/OrvikBehaviour.h"

class PlayerController;
class spkSpriteAnimationClip;
struct CollisionData;

// Comes for players with too strong a curse. It can't be killed.
class SuperReaperController : public OrvikBehaviour {
public:
    static SuperReaperController* Instance() { return s_instance; }
    static inline bool PreventShooting = false;

    BulletScriptSelector BulletScript;
    Ref<Transform> ShootPoint;
    float ShootTimer = 3;
    float MinSpeed = 3;  // near the player; the speed grows with the distance
    float MaxSpeed = 10;
    float MinSpeedDistance = 10;
    float MaxSpeedDistance = 50;

    Vector2 knockbackComponent;  // written by KnockbackDoer each frame

    void WhenStarted() override;
    void EachFrame() override;
    void WhenDestroyed() override;

private:
    static bool MayAct();
    void CountEncounter() const;
    void HandleTriggerEntered(SpeculativeRigidbody* targetRigidbody, SpeculativeRigidbody* sourceSpecRigidbody,
                              CollisionData* collisionData);
    void HandleAnimationEvent(spkSpriteAnimator* animator, spkSpriteAnimationClip* clip, int frameIndex);
    void HandleMotion();
    void HandleAttacks();
    // Walls keep it from shooting.
    bool IsInOpen() const;
    void SpawnProjectiles();
    void UpdateBlackPhantomParticles();

    static inline Ref<SuperReaperController> s_instance;

    Ref<PlayerController> m_currentTargetPlayer;
    float m_shootTimer = 0;
};
