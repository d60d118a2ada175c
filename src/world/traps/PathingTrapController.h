/*
 * Declares the moving trap with its settings, among them separate damage and push for players and
 * for enemies. Damage is virtual, so a subclass can change how a hit lands, while the choice of
 * whom to hit stays in the private collision handler. WhenStarted fills the private references
 * that the updates of each frame rely on, so it has to run before them.
 */
#pragma once
#include "world/traps/TrapController.h"

class PathMover;
class spkSpriteAnimationClip;
class spkSpriteAnimator;
struct CollisionData;

// A trap that runs along a path of its room and hurts what it meets.
class PathingTrapController : public TrapController {
public:
    float damage = 0;
    // Lets Damage go on with a target that is not vulnerable, and is handed on to ApplyDamage as
    // well.
    bool ignoreInvulnerabilityFrames = false;
    float knockbackStrength = 0;
    bool hitsEnemies = false;
    // At the default of 0 an enemy is neither hurt nor pushed, even with hitsEnemies on.
    float enemyDamage = 0;
    float enemyKnockbackStrength = 0;
    bool usesBloodyAnimation = false;
    std::string bloodyAnimation;
    bool usesDirectionalAnimations = false;
    std::string northAnimation;
    std::string eastAnimation;
    std::string southAnimation;
    std::string westAnimation;
    bool usesDirectionalShadowAnimations = false;
    Ref<spkSpriteAnimator> shadowAnimator;
    std::string northShadowAnimation;
    std::string eastShadowAnimation;
    std::string southShadowAnimation;
    std::string westShadowAnimation;
    // Governs the sound too: while this is on, a resting trap is silent.
    bool pauseAnimationOnRest = true;
    Ref<Transform> Sparks_A;
    Ref<Transform> Sparks_B;

    GameObject* InstantiateObject(RoomHandler* targetRoom, IntVector2 location, bool deferConfiguration = false,
                                  int assignedPathIDx = -1, int assignedPathStartNode = -1) override;
    void WhenStarted() override;
    void EachFrame() override;
    void WhenDisabled() override { SetIsSoundPlaying(false); }

protected:
    virtual void Damage(SpeculativeRigidbody* target, float amount, float knockback);

private:
    void BreakWhatLiesHere();
    void HandleTriggerCollision(SpeculativeRigidbody* body, SpeculativeRigidbody* source, CollisionData* collisionData);
    void HandlePathTargetReached();
    bool IsMoving() const;
    void SetIsSoundPlaying(bool isPlaying);
    void UpdateSound();
    void UpdateSparks();
    void UpdateAnimation();
    void PlayForDirection(IntVector2 direction);
    void PlayStained(const std::string& clip);

    Vector3 m_sparksAStartPos, m_sparksBStartPos;  // at the sides of the trap
    Ref<RoomHandler> m_parentRoom;
    // Nothing clears it again, so one wound stains the trap for good.
    bool m_isBloodied = false;
    bool m_isAnimating = false;
    Ref<PathMover> m_pathMover;
    Ref<spkSpriteAnimationClip> m_startingAnimation, m_startingShadowAnimation;
};
