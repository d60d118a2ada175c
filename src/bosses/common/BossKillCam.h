#pragma once
#include "core/TimeInvariantBehaviour.h"

class CameraController;
class CutsceneMotion;
class PlayerController;
class RoomHandler;
class ZivuvezIvovOutroDoer;

// Follows the shot that kills a boss, looks at the boss for a while, and comes back to the players.
class BossKillCam : public TimeInvariantBehaviour {
public:
    float trackToBossTime = 0.75f;
    float returnToPlayerTime = 1;

    static inline bool BossDeathCamRunning = false;
    // Goes on when the camera is done.
    static inline Ref<ZivuvezIvovOutroDoer> hackZivuvezIvovOutroDoer;
    static void ClearPerLevelData();

    // Unless one is shown already; the shot may be null.
    static void Show(Projectile* killerProjectile, SpeculativeRigidbody* boss);
    // The boss is dead, and players act again.
    static inline Event<void()> OnOver;

    void TriggerSequence(Projectile* p, SpeculativeRigidbody* bossSRB);
    void EndSequence();
    // At once; the camera stays with who called.
    void ForceCancelSequence();
    HealthHaver* Boss() const;  // null when he is gone
    void SetPhaseCountdown(float value) { m_phaseCountdown = value; }
    void KillAllEnemies();
    void InvariantUpdate(float realDeltaTime) override;
    void WhenDestroyed() override;

private:
    enum Phase { FollowShot, GlideToBoss, HoldOnBoss, GlideBack, Finished };

    // A shot that was to kill him has missed: the next ones aren't followed.
    static bool HasMissed(const SpeculativeRigidbody* boss);
    static void HoldPlayer(PlayerController* player);
    static void ReleasePlayer(PlayerController* player);
    static void Cleanse(PlayerController* player);
    static RoomHandler* RoomOfPlayer();
    void Finish();
    void LookAt(Vector2 place);
    void UpdateTimeScale(float realDeltaTime);
    void AdvanceMotions(float realDeltaTime);
    void FollowTheShot(float realDeltaTime);
    void Miss();
    void NextPhase();
    void StartPhase();

    static inline Ref<SpeculativeRigidbody> s_missedBoss;

    bool m_isRunning = false;
    Ref<Projectile> m_projectile;
    Ref<SpeculativeRigidbody> m_bossRigidbody;
    Ref<RoomHandler> m_room;                                    // in which everybody dies with the boss
    float m_leastDistance = std::numeric_limits<float>::max();  // of the shot from the boss
    float m_followed = 0;                                       // seconds
    Ref<CameraController> m_camera;
    float m_phaseCountdown = 0;  // what is left of the present phase
    Phase m_currentPhase = FollowShot;
    bool m_phaseComplete = true;  // the present phase is to be started
    float m_targetTimeScale = 1;
    bool m_suppressContinuousBulletDestruction = false;
    std::vector<Ref<CutsceneMotion>> activeMotions;
};
