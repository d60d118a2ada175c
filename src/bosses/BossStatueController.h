#pragma once
#include "bulletscript/BulletScriptSelector.h"
#include "core/OrvikBehaviour.h"

// HopToTarget hops on, WaitForAttack stays until an attack is queued, StandStill stays.
ENUM(BossStatueControllerStatueState, HopToTarget = 0, WaitForAttack = 1, StandStill = 2);

// How a statue looks once it has grown so far.
struct BossStatueControllerLevelData {
    std::string idleSprite;  // or idleAnim
    std::string idleAnim;
    std::string fireAnim;
    std::string deathAnim;
    Ref<GameObject> EyeTrailVFX;
};

// One of the statues that hop in patterns, and fire where they land.
class BossStatueController : public OrvikBehaviour {
public:
    using StatueState = BossStatueControllerStatueState;
    using LevelData = BossStatueControllerLevelData;

    static constexpr float c_maxHeightToBeGrounded = 1.5f;

    Ref<spkBaseSprite> shadowSprite;
    Ref<spkSpriteAnimator> landVfx;
    Ref<spkSpriteAnimator> attackVfx;
    Ref<Transform> shootPoint;
    std::vector<LevelData> levelData;

    // Growing to the next level; the last statue's last level is the duvo's.
    std::vector<Ref<GameObject>> transformVfx;
    std::vector<Ref<Transform>> transformPoints;  // first the eyes
    float transformDelay = 0.5f;
    float transformMidDelay = 1;
    std::string duvoTransformAnim;
    Ref<Transform> duvoExplosionTransform;
    Ref<GameObject> duvoExplosionVfx;
    Ref<Transform> duvoFireworksTransform;
    Ref<GameObject> duvoFireworkdsVfx;
    float duvoPostTransformDelay = 1;

    // Set by the patterns.
    StatueState State = StatueState::HopToTarget;
    std::optional<Vector2> Target;                         // on the ground; the statue stays where it is without one
    std::vector<BulletScriptSelector> QueuedBulletScript;  // one for each landing; an empty one fires nothing
    bool IsStomping = false;
    float HangTime = 0;  // at the top of a stomp
    bool SuppressShootVfx = false;

    bool IsGrounded = false;
    bool IsTransforming = false;

    Vector2 Position() const;
    Vector2 GroundPosition() const;
    float DistancetoTarget() const;
    bool ReadyToJump() const { return m_landTimer <= 0; }
    const LevelData& CurrentLevel() const;
    bool IsDuvo() const { return m_level >= static_cast<int>(levelData.size()) - 1; }

    void LevelUp();
    void SetLevelData(const std::vector<LevelData>& datas);
    // But for the one that the hop under way will fire.
    void ClearQueuedAttacks();
    void ForceStopBulletScript();
    void ClearBullets(Vector2 centerPoint);

    void WhenCreated() override;
    void WhenStarted() override;
    void EachFrame() override;
    void WhenDestroyed() override;

private:
    int m_level = 0;
    float m_landTimer = 0;
};
