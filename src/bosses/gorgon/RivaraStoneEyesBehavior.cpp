/*
 * Runs an attack whose hit zone is a growing ring. Update starts the clip and waits; the clip's
 * "fire" event calls UseSkill6, which fixes the centre and starts the wave and the timer.
 * ContinuousUpdate then calls UseSkill, which works out the new radius from m_timer and tests the
 * players against the band between it and m_prevWaveDist. The visible wave is started apart from
 * this test and shares its centre, maximum radius and duration.
 */
#include "actors/AIActor.h"
#include "actors/AIAnimator.h"
#include "actors/HealthHaver.h"
#include "ai/BasicAttackBehavior.h"
#include "core/OrvikMathCollege.h"
#include "core/OrvikTime.h"
#include "core/Vector2Extensions.h"
#include "engine/math/Mathf.h"
#include "physics/SpeculativeRigidbody.h"
#include "player/PlayerController.h"
#include "render/spkSpriteAnimationClip.h"
#include "render/spkSpriteAnimator.h"
#include "run/GameManager.h"
#include "world/explosions/Exploder.h"

ENUM(RivaraStoneEyesBehaviorState, Idle = 0, WaitingToFire = 1, Firing = 2);

// Her gaze spreads as a ring. Whose face it meets finds his gun turned to stone.
class RivaraStoneEyesBehavior : public BasicAttackBehavior {
public:
    using State = RivaraStoneEyesBehaviorState;

    Ref<GameObject> shootPoint;
    float distortionMaxRadius = 20;
    float distortionDuration = 1.5f;
    float stoneDuration = 3;
    std::string anim;
    float distortionIntensity = 0.5f;
    float distortionThickness = 0.04f;

    void Start() override {
        BasicAttackBehavior::Start();
        m_aiAnimator->spriteAnimator()->AnimationEventTriggered.Add<&RivaraStoneEyesBehavior::AnimationEventTriggered>(
            this);
    }

    BehaviorResult Update() override {
        if (BehaviorResult result = BasicAttackBehavior::Update(); result != BehaviorResult::Continue) return result;
        if (!IsReady()) return BehaviorResult::Continue;
        m_aiAnimator->PlayUntilFinished(anim, true);
        m_state = State::WaitingToFire;
        m_timer = 0;
        m_aiActor->ClearPath();
        // UseSkill takes one frame's time off m_timer at each call, so skipped frames would make
        // the ring lag behind the wave.
        m_updateEveryFrame = true;
        return BehaviorResult::RunContinuous;
    }

    ContinuousBehaviorResult ContinuousUpdate() override {
        BasicAttackBehavior::ContinuousUpdate();
        if (m_state == State::Firing && m_timer > 0) UseSkill();
        // The ring may outlast the clip, so both must be over. A clip that ends before its event
        // leaves m_timer at 0, and the attack finishes without a ring.
        return !m_aiAnimator->IsPlaying(anim) && m_timer <= 0 ? ContinuousBehaviorResult::Finished
                                                              : ContinuousBehaviorResult::Continue;
    }

    void EndContinuousUpdate() override {
        BasicAttackBehavior::EndContinuousUpdate();
        m_state = State::Idle;
        m_aiAnimator->EndAnimationIf(anim);
        m_updateEveryFrame = false;
        UpdateCooldowns();
    }

    bool IsOverridable() const override { return false; }

    // --- The steps that the other peer repeats by their names ---

    // The ring begins.
    void UseSkill6() {
        TellPeer<&RivaraStoneEyesBehavior::UseSkill6>();
        // Taken once, so the ring stays where it began even if shootPoint moves.
        m_distortionCenter = shootPoint->transform()->Position();
        Exploder::DoDistortionWave(m_distortionCenter, distortionIntensity, distortionThickness, distortionMaxRadius,
                                   distortionDuration);
        m_state = State::Firing;
        m_prevWaveDist = 0;
        m_timer = distortionDuration - OrvikTime::DeltaTime();
    }

    // One frame of it.
    void UseSkill() {
        TellPeer<&RivaraStoneEyesBehavior::UseSkill>();
        m_timer -= OrvikTime::DeltaTime();
        const float part = 1 - m_timer / distortionDuration;
        // Starts close to linear and leans towards the smooth step as it grows. With a duration of
        // 1.5, a maximum of 20 and 1.125 seconds left, part is 0.25, and 5 and 3.125 are blended
        // to about 4.53.
        const float radius = Mathf::Lerp(Mathf::Lerp(0, distortionMaxRadius, part),
                                         Mathf::SmoothStep(0, distortionMaxRadius, part), part);
        for (PlayerController* player : GameManager::Instance()->AllPlayers())
            if (IsCaught(*player, m_prevWaveDist, radius)) player->CurrentStoneGunTimer = stoneDuration;
        // Stored after the loop, so that the players are all tested against the same band.
        m_prevWaveDist = radius;
    }

private:
    void AnimationEventTriggered(spkSpriteAnimator*, spkSpriteAnimationClip* clip, int frame) {
        // UseSkill6 leaves WaitingToFire, so a second such event in the clip does nothing.
        if (m_state == State::WaitingToFire && clip->GetFrame(frame).eventInfo == "fire") UseSkill6();
    }

    // By what the ring has swept in this frame, unless he looks away.
    bool IsCaught(const PlayerController& player, float from, float to) const {
        constexpr float kMargin = 0.25f, kLooksAway = 45;
        if (player.healthHaver()->IsDead() || !player.healthHaver()->IsVulnerable()) return false;
        if (player.spriteAnimator()->QueryInvulnerabilityFrame()) return false;
        const Vector2 way = player.specRigidbody()->GetUnitCenter(ColliderType::HitBox) - m_distortionCenter;
        // A step from 4 to 4.5 catches distances from 3.75 to 4.75, so the bands of two frames
        // overlap.
        if (way.Magnitude() < from - kMargin || way.Magnitude() > to + kMargin) return false;
        // The angle of way leads from the centre to the player, so a small difference means a
        // turned back. If he stands due east of the centre, facing 30 degrees spares him and
        // facing 180 doesn't.
        return OrvikMathCollege::AbsAngleBetween(player.FacingDirection(), Vector2Extensions::ToAngle(way)) >=
               kLooksAway;
    }

    State m_state = State::Idle;
    Vector2 m_distortionCenter;
    float m_timer = 0;         // until the ring has its full size
    float m_prevWaveDist = 0;  // its radius a frame ago
};
CLASS(RivaraStoneEyesBehavior, BasicAttackBehavior, shootPoint, distortionMaxRadius, distortionDuration, stoneDuration,
      anim, distortionIntensity, distortionThickness);
