/*
 * Stretches the boss's death into a chain of blasts. OnPreDeath starts a routine that stops the AI
 * and the head, kills the food still about and destroys the parts from the tail on. Last it hands
 * the head to EndBoss, with a callback that destroys the snake's object.
 */
#include "actors/AIActor.h"
#include "actors/AIAnimator.h"
#include "actors/HealthHaver.h"
#include "ai/BehaviorSpeculator.h"
#include "bosses/common/BossEnd.h"
#include "bosses/common/BossExplosions.h"
#include "bosses/serpent/RozidivuvaBodyController.h"
#include "bosses/serpent/RozidivuvaBodyPickupController.h"
#include "bosses/serpent/RozidivuvaHeadController.h"
#include "engine/audio/Audio.h"
#include "physics/SpeculativeRigidbody.h"
#include "run/GameManager.h"
#include "world/breakables/MajorBreakable.h"

// The snake bursts from its tail to its head, faster and faster.
class RozidivuvaDeathController : public OrvikBehaviour {
public:
    VFXPool HeadVfx;

    void WhenStarted() override {
        healthHaver()->ManualDeathHandling = true;
        healthHaver()->OnPreDeath.Add<&RozidivuvaDeathController::OnBossDeath>(this);
    }

private:
    void OnBossDeath(Vector2) { GameManager::Instance()->StartRoutine(OnDeathCR(this)); }

    // The routine is the game manager's, and ends by itself should the boss go before.
    static FreeRoutine OnDeathCR(Ref<RozidivuvaDeathController> self) {
        constexpr float kFirstPause = 0.3f, kFaster = 0.9f;
        auto* head = self->GetComponent<RozidivuvaHeadController>();
        // The AI is switched off before the velocity is zeroed, since its Upkeep and Update write
        // that too. The disabled head no longer runs MoveBody, so the body lies still.
        self->behaviorSpeculator()->SetEnabled(false);
        head->SetEnabled(false);
        head->StopAllRoutines();
        self->specRigidbody()->PathMode = false;
        self->aiActor()->BehaviorVelocity = {};
        KillPickups(*head);
        self->aiAnimator()->PlayUntilCancelled("die", true);

        // A copy, because Body belongs to the head, which may be gone after a pause.
        const std::vector<Ref<RozidivuvaSegment>> parts(head->Body.rbegin(), head->Body.rend());
        float pause = kFirstPause;
        for (RozidivuvaSegment* part : parts) {
            if (!self) co_return;
            if (part == head) break;
            if (part) self->BlowUp(part);
            // The pauses are 0.3, 0.27, 0.243 and so on, so however long the snake is, they add up
            // to less than 3 seconds.
            co_await Seconds(pause);
            pause *= kFaster;
        }
        if (self) self->BlowUpHead();
    }

    static void KillPickups(RozidivuvaHeadController& head) {
        constexpr float kSurely = 100000;
        while (head.AvailablePickups.First()) {
            // Each pickup leaves the list before it is hurt, so the loop ends even if one is gone
            // already or has no health.
            const Ref<RozidivuvaBodyPickupController> pickup = head.AvailablePickups.First()->Value;
            head.AvailablePickups.RemoveFirst();
            if (pickup && pickup->healthHaver())
                pickup->healthHaver()->ApplyDamage(kSurely, {}, "death", {}, DamageCategory::Unstoppable);
        }
    }

    void BlowUp(RozidivuvaSegment* part) const {
        Audio::Post("Play_WPN_grenade_blast_01", gameObject());
        part->SetEnabled(false);
        if (part->majorBreakable())
            part->majorBreakable()->breakVfx.SpawnAtPosition(
                Vector3(part->specRigidbody()->GetUnitCenter(ColliderType::HitBox)));
        part->gameObject()->Destroy();
    }

    void BlowUpHead() {
        Audio::Post("Play_ENM_Duvo_explode_01", gameObject());
        SoundLastBlast(*this);
        HeadVfx.SpawnAtPosition(Vector3(specRigidbody()->GetUnitCenter(ColliderType::HitBox)));
        aiActor()->StealthDeath = true;
        // The callback holds a ref and tests it, as the snake may be gone by the time it runs.
        EndBoss(*healthHaver(), [snake = Ref(gameObject())] {
            if (snake) snake->Destroy();
        });
    }
};
CLASS(RozidivuvaDeathController, OrvikBehaviour, HeadVfx);
