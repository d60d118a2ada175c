/*
 * Plays the boss's death, then whitens the screen and reports the victory. BeginDeath starts the
 * animation and hands the rest to a routine on the dungeon, which outlives the boss. That routine
 * waits for the explosions, removes the boss, and after two more seconds fades the picture and
 * tells the past controller.
 */
#include "actors/AIActor.h"
#include "actors/AIAnimator.h"
#include "actors/HealthHaver.h"
#include "bosses/common/BossExplosions.h"
#include "bosses/common/BurstingDeath.h"
#include "core/Vector2Extensions.h"
#include "dungeon/Dungeon.h"
#include "engine/scene/Scene.h"
#include "physics/SpeculativeRigidbody.h"
#include "run/GameManager.h"
#include "view/Pixelator.h"
#include "world/pasts/PastLabMarineController.h"

// What came through the gate bursts, and the laboratory turns white.
class BossFinalMarineDeathController : public BurstingDeath {
public:
    void WhenStarted() override {
        BurstingDeath::WhenStarted();
        healthHaver()->OverrideKillCamTime = 5;
    }

private:
    void BeginDeath() override {
        aiAnimator()->PlayUntilCancelled("die");
        GameManager::Instance()->Dungeon()->StartRoutine(OnDeathExplosionsCR(this));
    }

    // The floor's, since the boss goes before it ends.
    static FreeRoutine OnDeathExplosionsCR(Ref<BossFinalMarineDeathController> self) {
        constexpr float kHeight = 3, kSilence = 2, kFade = 2;
        co_await Burst(self, kHeight);
        // Only the removal needs the boss. The fade and the report below come even if he vanished
        // during the explosions, so the past still learns of his death.
        if (self) {
            // The sound and the death report use the object, so they come before it is destroyed.
            SoundLastBlast(*self);
            self->healthHaver()->DeathAnimationComplete();
            self->gameObject()->Destroy();
        }
        co_await Seconds(kSilence);
        if (Pixelator* picture = Pixelator::Instance()) picture->FadeToColor(kFade, Color::White());
        if (auto* past = FindFirst<PastLabMarineController>()) past->OnBossKilled();
    }
};
CLASS(BossFinalMarineDeathController, BurstingDeath);
