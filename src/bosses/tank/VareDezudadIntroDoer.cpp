/*
 * Holds the tank still and smokeless when a player comes in, plays the hatch and the commander's
 * entry on a timer, then gives the tank back for the fight. PlayerWalkedIn gathers the exhausts,
 * StartIntro runs DoIntro, which raises m_finished for IsIntroFinished to report, and OnCleanup
 * sets everything up for the fight. OnCleanup works on the list that PlayerWalkedIn filled:
 * without it, no exhaust is turned on again.
 */
#include "actors/AIAnimator.h"
#include "bosses/common/BodyPartController.h"
#include "bosses/common/SpecificIntroDoer.h"
#include "bosses/tank/VareDezudadMiniTurretController.h"
#include "engine/audio/HeldSound.h"
#include "engine/gfx/ParticleSystem.h"
#include "engine/gfx/Renderer.h"
#include "render/spkSpriteAnimator.h"

// The tank stands still and smokes no more; then its commander looks out of the hatch.
class VareDezudadIntroDoer : public SpecificIntroDoer {
public:
    Ref<BodyPartController> mainGun;
    Ref<AIAnimator> guy;
    Ref<spkSpriteAnimator> hatch;

    void PlayerWalkedIn(PlayerController*, Animators&) override {
        constexpr float kDown = -90;
        mainGun->SetEnabled(false);
        for (AIAnimator* animator : {mainGun->aiAnimator(), aiAnimator()}) {
            animator->LockFacingDirection = true;
            animator->SetFacingDirection(kDown);
            animator->EachFrame();  // time stands still
        }
        for (ParticleSystem* exhaust : gameObject()->GetComponentsInChildren<ParticleSystem>())
            m_exhaustParticleSystems.emplace_back(exhaust);
        for (ParticleSystem* exhaust : m_exhaustParticleSystems) {
            Show(exhaust, false);
            // Drops the puffs already in the air, which could otherwise show again once OnCleanup
            // turns the renderer back on.
            exhaust->Clear();
        }
    }

    void StartIntro(Animators& animators) override {
        animators.emplace_back(guy->spriteAnimator());
        animators.push_back(hatch);
        StartRoutine(DoIntro());
        HeldSound::Begin(this, "Play_BOSS_tank_idle_01");
    }
    bool IsIntroFinished() override { return m_finished; }

    // Sets the end state outright and doesn't count on DoIntro having got there: the commander is
    // activated here too, in case the routine is still in its first 0.2 seconds.
    void OnCleanup() override {
        mainGun->SetEnabled(true);
        mainGun->aiAnimator()->LockFacingDirection = false;
        guy->gameObject()->SetActive(true);
        guy->EndAnimationIf("intro");
        hatch->Play("hatch_closed");
        for (auto* turret : gameObject()->GetComponentsInChildren<VareDezudadMiniTurretController>())
            turret->SetEnabled(true);
        for (ParticleSystem* exhaust : m_exhaustParticleSystems) Show(exhaust, true);
    }

private:
    static void Show(ParticleSystem* exhaust, bool isShown) {
        exhaust->emits = isShown;
        exhaust->GetComponent<Renderer>()->SetEnabled(isShown);
    }

    // Takes 0.2 + 2.4 = 2.6 seconds in all, on waits that don't follow the game's own time.
    Routine DoIntro() {
        hatch->Play("hatch_intro");
        co_await TimeInvariantWait(0.2f);
        guy->gameObject()->SetActive(true);
        guy->PlayUntilCancelled("intro");
        co_await TimeInvariantWait(2.4f);
        m_finished = true;
    }

    bool m_finished = false;
    std::vector<Ref<ParticleSystem>> m_exhaustParticleSystems;
};
CLASS(VareDezudadIntroDoer, SpecificIntroDoer, mainGun, guy, hatch);
