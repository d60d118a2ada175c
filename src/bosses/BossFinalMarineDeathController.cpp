/*
 * Plays out a boss's death in place of the usual handling. WhenStarted claims the death and
 * subscribes to OnPreDeath; OnBossDeath then halts the boss and starts a routine on the Dungeon.
 * That routine runs the small explosions, then the big ones, reports the death as complete,
 * destroys the boss, and after a pause fades the picture to white and tells the past's controller.
 */
#include "actors/AIActor.h"
#include "actors/AIAnimator.h"
#include "actors/HealthHaver.h"
#include "ai/BehaviorSpeculator.h"
#include "bosses/BossExplosions.h"
#include "core/Vector2Extensions.h"
#include "dungeon/Dungeon.h"
#include "engine/scene/Scene.h"
#include "physics/SpeculativeRigidbody.h"
#include "render/Pixelator.h"
#include "run/GameManager.h"
#include "world/PastLabMarineController.h"

// What came through the gate bursts, and the laboratory turns white.
class BossFinalMarineDeathController : public OrvikBehaviour {
public:
    std::vector<Ref<GameObject>> explosionVfx;
    float explosionMidDelay = 0.3f;
    int explosionCount = 10;
    std::vector<Ref<GameObject>> bigExplosionVfx;
    float bigExplosionMidDelay = 0.3f;
    int bigExplosionCount = 10;

    void WhenStarted() override {
        // With this set, the end of the death is left to the routine below, which calls
        // DeathAnimationComplete itself.
        healthHaver()->ManualDeathHandling = true;
        healthHaver()->OnPreDeath.Add<&BossFinalMarineDeathController::OnBossDeath>(this);
        healthHaver()->OverrideKillCamTime = 5;
    }

private:
    void OnBossDeath(Vector2) {
        behaviorSpeculator()->SetEnabled(false);
        // The override with a zero velocity holds the boss in place; switching off the behaviours
        // alone would not set its speed to zero.
        aiActor()->BehaviorOverridesVelocity = true;
        aiActor()->BehaviorVelocity = {};
        aiAnimator()->PlayUntilCancelled("die");
        GameManager::Instance()->Dungeon()->StartRoutine(OnDeathExplosionsCR(this));
    }

    // The floor's, since the boss goes before it ends.
    static FreeRoutine OnDeathExplosionsCR(Ref<BossFinalMarineDeathController> self) {
        constexpr float kSmall = 0.5f, kBig = 1, kInFront = 3, kSilence = 2, kFade = 2;
        for (int i = 0; i < self->explosionCount; ++i) {
            // No wait before the first, so ten explosions 0.3 seconds apart take 9 * 0.3 = 2.7
            // seconds. The first big one follows the last small one directly, and with the
            // defaults both series end after 5.4 seconds.
            if (i) co_await Seconds(self->explosionMidDelay);
            if (self) ExplodeSomewhereOnBoss(*self, self->explosionVfx, kSmall, kInFront);
        }
        for (int i = 0; i < self->bigExplosionCount; ++i) {
            if (i) co_await Seconds(self->bigExplosionMidDelay);
            if (self) ExplodeSomewhereOnBoss(*self, self->bigExplosionVfx, kBig, kInFront);
        }
        if (self) {
            // Goes before Destroy, while the health component still exists to pass the death on.
            self->healthHaver()->DeathAnimationComplete();
            self->gameObject()->Destroy();
        }
        co_await Seconds(kSilence);
        // Starts about 7.4 seconds after the death with the defaults, 5.4 for the explosions and 2
        // of silence. OnBossKilled is called right after, without waiting for the fade to finish.
        if (Pixelator* picture = Pixelator::Instance()) picture->FadeToColor(kFade, Color::White());
        if (auto* past = FindFirst<PastLabMarineController>()) past->OnBossKilled();
    }
};
CLASS(BossFinalMarineDeathController, OrvikBehaviour, explosionVfx, explosionMidDelay, explosionCount, bigExplosionVfx,
      bigExplosionMidDelay, bigExplosionCount);
