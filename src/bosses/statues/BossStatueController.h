#pragma once
#include "bulletscript/BulletScriptSelector.h"
#include "core/IntVector2.h"
#include "core/OrvikBehaviour.h"

class BossStatuesController;
class BulletScriptSource;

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
    BulletScriptSelector transformBulletScript;  // fired once its new eyes shine
    std::string duvoTransformAnim;
    Ref<Transform> duvoExplosionTransform;
    Ref<GameObject> duvoExplosionVfx;
    Ref<Transform> duvoFireworksTransform;
    Ref<GameObject> duvoFireworkdsVfx;
    BulletScriptSelector duvoBulletScript;  // fired as it bursts open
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
    // Null for a statue without any.
    const LevelData* CurrentLevel() const;
    bool IsDuvo() const { return m_level >= static_cast<int>(levelData.size()) - 1; }

    void LevelUp();
    void SetLevelData(const std::vector<LevelData>& datas);
    // But for the one that the hop under way will fire.
    void ClearQueuedAttacks();
    void ForceStopBulletScript();
    void ShootBulletScript(const BulletScriptSelector& bulletScript);

    // Shows it over the floor, where the statue stands.
    void ShowLandVfx();

    void WhenCreated() override;
    void WhenStarted() override;
    void EachFrame() override;

private:
    // An effect that stays where it was played last.
    struct GroundEffect {
        Ref<spkSpriteAnimator> animator;
        Vector2 offset;  // from it to the statue's middle

        void Detach(spkSpriteAnimator* effect, Vector2 middle);
        void Play(Vector2 ground) const;
    };
    // How the statue leaves the ground, and how it comes back.
    struct Hop {
        float speed = 0;    // upwards, at first
        float gravity = 0;  // negative
        float time = 0;
    };

    void AimAtNearestPlayer();
    // False while it stays where it is.
    bool TakeOff();
    Vector2 NextGroundPosition() const;
    float TimeOfFlight() const;
    void Land(Vector2 ground);
    void UpdateShadow();
    void KeepOffWalls(SpeculativeRigidbody* body, IntVector2 prevPixelOffset, IntVector2 pixelOffset,
                      bool& validLocation);

    Routine GrowToNextLevel();
    Routine ShowGrowing();
    Routine BecomeDuvo();
    void AttachEffect(GameObject* effect, Transform* place);
    void ShowIdle();
    void ReplaceEyeTrail();

    Ref<BossStatuesController> m_statuesController;
    Ref<BulletScriptSource> m_bulletScriptSource;
    int m_level = 0;
    float m_landTimer = 0;
    bool m_isAttacking = false;  // fires at the end of this hop
    float m_height = 0;
    Hop m_hop;
    float m_airTimer = 0;
    Vector2 m_launchGroundPosition;
    float m_maxJumpHeight = 0;
    Vector3 m_shadowLocalPos;
    GroundEffect m_landEffect, m_attackEffect;
    Ref<GameObject> m_currentEyeVfx;
};
