#pragma once
#include "ai/BasicAttackBehavior.h"
#include "bulletscript/BulletScriptSelector.h"
#include "view/ScreenShakeSettings.h"

class spkSpriteAnimationClip;
class spkSpriteAnimator;
struct CollisionData;

ENUM(ZivuvezIvovLeapBehaviorLeapState, Jump = 0, TrackFromAbove = 1, ShadowFall = 2, Fall = 3, Smug = 4);

// The great bird jumps out of sight, its shadow follows the target, and it comes down there. Other attacks send it to
// places of their own.
class ZivuvezIvovLeapBehavior : public BasicAttackBehavior {
public:
    using LeapState = ZivuvezIvovLeapBehaviorLeapState;

    float AirSpeed = 1;       // units a second
    float MinAirtime = 0.8f;  // seconds
    float DamageRadius = 3;
    float Damage = 1;
    float Force = 1;
    ScreenShakeSettings HitScreenShake;
    ScreenShakeSettings MissScreenShake;
    Ref<GameObject> ImpactDustUp;
    BulletScriptSelector ImpactWaves;  // they roll away from where it lands
    float ImpactWavesHealth = 1;       // as soon as it has no more than this part of its health
    float SmugTime = 1;
    bool ShouldSmug = true;
    std::optional<Vector2> OverridePosition;  // where it lands, in place of the target's
    float SpeedMultiplier = 1;

    // Jumps if there is a target, whoever decided it.
    BehaviorResult Leap();

    void Start() override;
    BehaviorResult Update() override;
    ContinuousBehaviorResult ContinuousUpdate() override;
    void EndContinuousUpdate() override;
    bool IsOverridable() const override { return false; }

    // The steps that the other peer repeats.
    void UseSkill();    // it jumps
    void UseSkill2();   // it is up there
    void UseSkill3();   // its shadow grows
    void UseSkill4();   // it falls
    void UseSkill5();   // it stands
    void UseSkill9();   // it is made ready
    void UseSkill11();  // the shadow shrinks
    void UseSkill12();  // it hits the ground
    void RaiseWaves();

    // Where a box of this half size can stand near a point, pushed out of walls.
    static Vector2 FindPlaceForBox(Vector2 point, Vector2 extents);

private:
    void UpdateTargetPosition();
    void PlayAtLeapSpeed(spkSpriteAnimator* animator, const std::string& name) const;
    void ToggleBody(bool isOnGround) const;
    void ShowDust() const;
    bool HitTarget();
    void HandleMajorBreakableDestruction(CollisionData* collision);
    void HandleAnimationEvent(spkSpriteAnimator* animator, spkSpriteAnimationClip* clip, int frame);

    LeapState m_state = LeapState::Jump;
    float m_timer = 0;
    float m_totalAirTime = 0;
    Vector3 m_startPosition;
    Vector3 m_targetLandPosition;
    Vector3 m_offset;  // from the transform to the middle of the body
    Ref<spkSpriteAnimator> m_animator;
    Ref<spkSpriteAnimator> m_shadowAnimator;
};
