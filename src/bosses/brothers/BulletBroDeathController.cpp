/*
 * Lets a brother's death depend on whether the other one is still alive. The pre-death handler
 * leaves the first death alone, but takes over the last one and plays a burst and a fall before
 * the boss fight is ended. The death handler then either enrages the survivor or records the kill.
 */
#include "actors/AIAnimator.h"
#include "actors/HealthHaver.h"
#include "bosses/brothers/BroController.h"
#include "bosses/common/BossEnd.h"
#include "bosses/common/BossExplosions.h"
#include "bosses/common/BurstingDeath.h"
#include "run/GameStatsManager.h"
#include "run/TombrelFlags.h"

// The first brother just falls, which enrages the second one. He bursts, and that ends it.
class BulletBroDeathController : public BurstingDeath {
public:
    void WhenStarted() override {
        healthHaver()->OnPreDeath.Add<&BulletBroDeathController::HandleLastBlow>(this);
        healthHaver()->OnDeath.Add<&BulletBroDeathController::OnDeath>(this);
    }

private:
    BroController* LivingBrother() const {
        BroController* other = BroController::GetOtherBro(gameObject());
        // A brother that is still in the list but already dead counts as none.
        return other && other->healthHaver()->IsAlive() ? other : nullptr;
    }

    void HandleLastBlow(Vector2 direction) {
        if (LivingBrother()) return;
        // Has to be set here, before the death goes on, or the normal handling would finish it
        // without the burst.
        healthHaver()->ManualDeathHandling = true;
        StandStill();
        BeginDeath();
    }

    void BeginDeath() override {
        constexpr float kKillCamTime = 3.5f;
        healthHaver()->OverrideKillCamTime = kKillCamTime;
        aiAnimator()->PlayUntilCancelled("enrage", true);
        StartRoutine(BurstAndFall());
    }

    Routine BurstAndFall() {
        constexpr float kFall = 0.6f;
        co_await Burst(this, 1, 0.5f);
        SoundLastBlast(*this);
        aiAnimator()->PlayUntilCancelled("death", true);
        co_await Seconds(kFall);
        // The callback holds a Ref and tests it, as the object may already be gone when it is
        // called.
        EndBoss(*healthHaver(), [brother = Ref(gameObject())] {
            if (brother) brother->Destroy();
        });
    }

    void OnDeath(Vector2) {
        // Asks again instead of keeping the answer of the last blow, so it goes by who is alive
        // now.
        if (BroController* other = LivingBrother())
            other->Enrage();
        else
            GameStatsManager::Instance()->SetFlag(TombrelFlags::BOSSKILLED_BULLET_BROS, true);
    }
};
CLASS(BulletBroDeathController, BurstingDeath);
