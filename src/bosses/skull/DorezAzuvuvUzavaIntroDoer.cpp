/*
 * Brings the skull in out of a powder cloud while game time stands still. PlayerWalkedIn starts
 * RunParticleSystems, which finds the powder and steps it each frame; once m_powder is set,
 * EachFrame hides the skull and its shadow. StartIntro starts DoIntro, which shows the skull,
 * plays its animation and sets m_finished, and that flag both reports the end and stops the
 * stepping. EndIntro restores sight, facing and powder, however far the routines got.
 */
#include "actors/AIActor.h"
#include "actors/AIAnimator.h"
#include "ai/ChangingLooks.h"
#include "bosses/common/SpecificIntroDoer.h"
#include "bosses/skull/SkullPowder.h"
#include "core/OrvikUtility.h"
#include "engine/audio/Audio.h"
#include "engine/gfx/ParticleSystem.h"
#include "engine/gfx/Renderer.h"
#include "engine/math/AnimationCurve.h"
#include "engine/math/Mathf.h"
#include "render/SpriteOutlineManager.h"
#include "render/spkSpriteAnimator.h"
#include "run/GameManager.h"

// The huge skull begins as a cloud of powder, in which it shows itself.
class DorezAzuvuvUzavaIntroDoer : public SpecificIntroDoer {
public:
    AnimationCurve emissionRate;  // the part of the usual one, over the first seconds

    void EachFrame() override {
        // Waits until both the shadow object and the powder exist. m_initialized makes it happen
        // once, and m_finished keeps a late frame from hiding the skull again.
        if (m_initialized || m_finished || !aiActor()->ShadowObject || !m_powder.main) return;
        m_shadowSprite.Find(*aiActor());
        ShowSkull(false);
        m_shadowSprite.SetVisible(false);
        m_powder.main->GetComponent<Renderer>()->SetEnabled(true);
        m_initialized = true;
        Log::Message("INITIALIZED!");
    }

    void PlayerWalkedIn(PlayerController*, Animators&) override {
        constexpr float kDown = -90;
        StartRoutine(RunParticleSystems());
        Audio::Post("Play_ENM_cannonball_intro_01", gameObject());
        aiAnimator()->LockFacingDirection = true;
        aiAnimator()->SetFacingDirection(kDown);
    }
    void StartIntro(Animators&) override { StartRoutine(DoIntro()); }
    bool IsIntroFinished() override { return m_finished; }
    void OnBossCard() override { m_shadowSprite.SetVisible(true); }

    void EndIntro() override {
        m_finished = true;
        StopAllRoutines();
        ShowSkull(true);
        m_shadowSprite.SetVisible(true);
        aiAnimator()->LockFacingDirection = false;
        aiAnimator()->EndAnimation();
        if (!m_powder.main) return;
        // Wherever main is set, RunParticleSystems has noted the usual rate, so it can come back
        // here. Play lets the system run by itself after the steps by hand.
        OrvikUtility::SetEmissionRate(m_powder.main, m_startParticleRate);
        m_powder.SetEmits(true);
        m_powder.main->Play();
    }

private:
    void ShowSkull(bool value) const {
        SpriteOutlineManager::ToggleOutlineRenderers(sprite(), value);
        aiActor()->ToggleRenderers(value);
    }

    // By hand, since time stands still.
    Routine RunParticleSystems() {
        constexpr float kThickening = 6;
        m_powder = SkullPowder::Of(*aiActor());
        if (!m_powder.main) co_return;
        // Must be read before the rate is set to 0 below, as EndIntro restores this value.
        m_startParticleRate = OrvikUtility::GetEmissionRate(m_powder.main);
        m_powder.main->GetComponent<Renderer>()->SetEnabled(true);
        OrvikUtility::SetEmissionRate(m_powder.main, 0);
        m_powder.main->Clear();
        if (m_powder.trail) {
            OrvikUtility::EnableEmission(m_powder.trail, false);
            m_powder.trail->Clear();
        }
        for (float time = 0; !m_finished; time += GameManager::INVARIANT_DELTA_TIME) {
            // At 3 seconds the curve is read at 0.5; if it gives 0.4, a usual rate of 100 becomes
            // 40. After 6 seconds the last rate stays.
            if (time < kThickening)
                OrvikUtility::SetEmissionRate(
                    m_powder.main, m_startParticleRate * Mathf::Clamp01(emissionRate.Evaluate(time / kThickening)));
            m_powder.main->Simulate(GameManager::INVARIANT_DELTA_TIME, false);
            co_await NextFrame();
        }
    }

    Routine DoIntro() {
        co_await TimeInvariantWait(2);
        ShowSkull(true);
        // The shadow waits for OnBossCard or EndIntro.
        m_shadowSprite.SetVisible(false);
        spriteAnimator()->alwaysUpdateOffscreen = true;  // from the first frame, else one sees it whole for a moment
        aiAnimator()->PlayUntilFinished("intro");
        co_await TimeInvariantWait(4);
        m_finished = true;
    }

    bool m_initialized = false, m_finished = false;
    SkullPowder m_powder;
    float m_startParticleRate = 0;
    ActorShadow m_shadowSprite;
};
CLASS(DorezAzuvuvUzavaIntroDoer, SpecificIntroDoer, emissionRate);
