/*
 * Two attacks that last: one spins while a bullet script runs, the other spews goop when its
 * animation says so. BeginAttack prepares, ContinuousUpdate is asked until it answers Finished,
 * and EndContinuousUpdate clears up and starts the cooldowns. What the other peer of a session
 * must see as well sits in separate methods that begin with TellPeer, so that they can be repeated
 * there by name. The spins may also share a static flag, which lets one creature's attack hold
 * back the others.
 */
#include "actors/AIActor.h"
#include "actors/AIAnimator.h"
#include "actors/AIBulletBank.h"
#include "ai/LongAttack.h"
#include "bulletscript/BulletScriptSource.h"
#include "core/OrvikUtility.h"
#include "core/Vector2Extensions.h"
#include "engine/math/AnimationCurve.h"
#include "engine/scene/WorldStatic.h"
#include "physics/PixelCollider.h"
#include "physics/SpeculativeRigidbody.h"
#include "render/spkSpriteAnimationClip.h"
#include "render/spkSpriteAnimator.h"
#include "world/goop/DeadlyDeadlyGoopManager.h"
#include "world/goop/GoopDefinition.h"

ENUM(SpinAttackBehaviorSpinState, None = 0, Start = 1, Spin = 2, End = 3);

// Spins while a pattern runs.
class SpinAttackBehavior : public LongAttack {
public:
    using SpinState = SpinAttackBehaviorSpinState;

    Ref<GameObject> ShootPoint;
    BulletScriptSelector BulletScript;
    bool PreventConcurrentAttacks = false;  // with others that have this
    std::string spinBeginAnim = "spin_begin";
    std::string spinAnim = "spin";
    std::string spinEndAnim = "spin_end";
    bool SpawnMuzzleVfx = false;  // around its body
    float VfxMidDelay = 0.1f;
    std::string spinVfx;
    // Shared by all creatures, so whoever sets it must clear it again: UseSkill2 takes the turn,
    // and the end of the attack or the creature's death gives it back.
    static inline bool ConcurrentAttackHappening = false;

    void Start() override {
        BasicAttackBehavior::Start();
        ReleaseTurn();
    }
    bool IsReady() override {
        return !(PreventConcurrentAttacks && ConcurrentAttackHappening) && BasicAttackBehavior::IsReady();
    }

    void BeginAttack() override {
        m_state = SpinState::Start;
        m_aiAnimator->PlayUntilFinished(spinBeginAnim, true);
        UseSkill2();
    }

    ContinuousBehaviorResult ContinuousUpdate() override {
        // Goes from Start through Spin to End, each step waiting for something to finish: the
        // first animation, the bullet script, the last animation.
        switch (m_state) {
            case SpinState::None: break;
            case SpinState::Start:
                if (m_aiAnimator->IsPlaying(spinBeginAnim)) break;
                m_state = SpinState::Spin;
                m_aiAnimator->PlayUntilFinished(spinAnim, true);
                UseSkill3();
                ShootBulletScript();
                break;
            case SpinState::Spin:
                Spin();
                // A source that is missing counts as ended; otherwise the spin would have nothing
                // to stop it.
                if (!m_bulletSource || m_bulletSource->IsEnded()) EndSpin();
                break;
            case SpinState::End:
                if (!m_aiAnimator->IsPlaying(spinEndAnim)) return ContinuousBehaviorResult::Finished;
                break;
        }
        return ContinuousBehaviorResult::Continue;
    }

    // May come in any state, for instance when the host has left the session. It therefore stops a
    // script that still runs and whichever of the three animations is playing.
    void EndContinuousUpdate() override {
        BasicAttackBehavior::EndContinuousUpdate();
        m_state = SpinState::None;
        if (m_bulletSource && !m_bulletSource->IsEnded()) m_bulletSource->ForceStop();
        for (const std::string& animation : {spinBeginAnim, spinAnim, spinEndAnim})
            if (!animation.empty()) m_aiAnimator->EndAnimationIf(animation);
        if (!spinVfx.empty()) m_aiAnimator->StopVfx(spinVfx);
        ReleaseTurn();
        m_updateEveryFrame = false;
        UpdateCooldowns();
    }

    void OnActorPreDeath() override {
        BasicAttackBehavior::OnActorPreDeath();
        // Without this, a creature killed in mid-spin could leave the flag set and keep the others
        // from being ready.
        ReleaseTurn();
    }

    // The steps of an attack that the other peer repeats by their names.

    void UseSkill2() {
        TellPeer<&SpinAttackBehavior::UseSkill2>();
        if (PreventConcurrentAttacks) ConcurrentAttackHappening = true;
        m_vfxTimer = VfxMidDelay;
        m_aiActor->ClearPath();
    }
    void UseSkill3() {
        TellPeer<&SpinAttackBehavior::UseSkill3>();
        if (!spinVfx.empty()) m_aiAnimator->PlayVfx(spinVfx);
    }
    void ShootBulletScript() {
        TellPeer<&SpinAttackBehavior::ShootBulletScript>();
        m_bulletSource = BulletScriptSource::Run(ShootPoint, m_aiActor->bulletBank(), BulletScript);
    }
    void Spin() {
        TellPeer<&SpinAttackBehavior::Spin>();
        // A delay of zero would never bring the timer above zero, and the loop below wouldn't end.
        if (SpawnMuzzleVfx && VfxMidDelay > 0)
            for (m_vfxTimer -= m_deltaTime; m_vfxTimer <= 0; m_vfxTimer += VfxMidDelay) ShowMuzzleFlash();
    }
    void EndSpin() {
        TellPeer<&SpinAttackBehavior::EndSpin>();
        m_state = SpinState::End;
        if (spinEndAnim.empty())
            m_aiAnimator->EndAnimationIf(spinAnim);
        else
            m_aiAnimator->PlayUntilFinished(spinEndAnim, true);
        if (!spinVfx.empty()) m_aiAnimator->StopVfx(spinVfx);
    }

private:
    void ReleaseTurn() const {
        if (PreventConcurrentAttacks) ConcurrentAttackHappening = false;
    }
    void ShowMuzzleFlash() const {
        constexpr Vector2 kBand{-1.5f, -1.5f};
        AIBulletBank::Entry* bullet = m_aiActor->bulletBank()->GetBullet();
        if (!bullet) return;
        const PixelCollider* hitbox = m_aiActor->specRigidbody()->HitboxPixelCollider();
        Vector2 place = OrvikUtility::RandomVector2(hitbox->UnitBottomLeft(), hitbox->UnitTopRight(), kBand);
        // The place is given relative to ShootPoint: (12, 5) with ShootPoint at (10, 4) becomes
        // (2, 1). The flash points away from the middle of the hitbox, so one straight above it
        // points up.
        bullet->MuzzleFlashEffects.SpawnAtLocalPosition(place - Vector2(ShootPoint->transform()->Position()),
                                                        ToAngle(place - hitbox->UnitCenter()), ShootPoint->transform());
    }

    SpinState m_state = SpinState::None;
    float m_vfxTimer = 0;
    Ref<BulletScriptSource> m_bulletSource;
};
CLASS(SpinAttackBehavior, LongAttack, ShootPoint, BulletScript, PreventConcurrentAttacks, spinBeginAnim, spinAnim,
      spinEndAnim, SpawnMuzzleVfx, VfxMidDelay, spinVfx);
WORLD_STATIC(SpinAttackBehavior::ConcurrentAttackHappening);

// Spews a cone of goop at the event "spew" of its animation.
class SpewGoopBehavior : public LongAttack {
public:
    std::string spewAnimation;
    Ref<Transform> goopPoint;  // its right axis is where the cone opens to
    Ref<GoopDefinition> goopToUse;
    float goopConeLength = 5;
    float goopConeArc = 45;
    AnimationCurve goopCurve;  // how far it has spread, over time
    float goopDuration = 0.5f;

    void Start() override {
        BasicAttackBehavior::Start();
        // The animation decides the moment of the spill, so the clip must carry the event "spew";
        // without it, ContinuousUpdate never finishes by itself.
        m_aiActor->spriteAnimator()->AnimationEventTriggered.Add<&SpewGoopBehavior::HandleAnimationEvent>(this);
    }
    void Upkeep() override {
        BasicAttackBehavior::Upkeep();
        DecrementTimer(m_goopTimer);
    }

    void BeginAttack() override {
        // Before the animation starts, so that an event on its very first frame already finds
        // m_hasGooped cleared.
        UseSkill2();
        m_aiAnimator->PlayUntilFinished(spewAnimation);
    }
    ContinuousBehaviorResult ContinuousUpdate() override {
        // Both are needed: before the spill the timer is at zero too, and after it the goop takes
        // goopDuration to spread.
        return m_hasGooped && m_goopTimer <= 0 ? ContinuousBehaviorResult::Finished
                                               : ContinuousBehaviorResult::Continue;
    }
    void EndContinuousUpdate() override {
        BasicAttackBehavior::EndContinuousUpdate();
        m_aiAnimator->EndAnimationIf(spewAnimation);
        // An attack broken off before its event must not spill later, should the event still come.
        m_hasGooped = true;
        m_updateEveryFrame = false;
        UpdateCooldowns();
    }

    // The steps of an attack that the other peer repeats by their names.

    void UseSkill2() {
        TellPeer<&SpewGoopBehavior::UseSkill2>();
        m_aiActor->ClearPath();
        // Clearing the path alone would leave a velocity that a behaviour has set; the creature is
        // to stand still.
        m_aiActor->BehaviorVelocity = {};
        m_hasGooped = false;
    }
    // The spelling is part of the name under which the other peer finds this step.
    void USeSkill() {
        TellPeer<&SpewGoopBehavior::USeSkill>();
        DeadlyDeadlyGoopManager::GetGoopManagerForGoopType(goopToUse)->TimedAddGoopArc(
            goopPoint->Position(), goopConeLength, goopConeArc, goopPoint->Right(), goopDuration, goopCurve);
        m_hasGooped = true;
        m_goopTimer = goopDuration;
    }

private:
    void HandleAnimationEvent(spkSpriteAnimator*, spkSpriteAnimationClip* clip, int frame) {
        // Only the first such event of an attack counts, as USeSkill sets m_hasGooped.
        if (!m_hasGooped && clip->GetFrame(frame).eventInfo == "spew") USeSkill();
    }

    // True at first, so that the same clip played outside an attack spills nothing.
    bool m_hasGooped = true;  // since the attack began
    float m_goopTimer = 0;
};
CLASS(SpewGoopBehavior, LongAttack, spewAnimation, goopPoint, goopToUse, goopConeLength, goopConeArc, goopCurve,
      goopDuration);
