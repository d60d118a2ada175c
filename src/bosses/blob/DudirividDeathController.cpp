/*
 * Replaces the boss's normal death with a routine of its own. The pre-death event starts the death
 * animation and hands the routine to the game manager. It hangs the boss under a temporary scaler
 * object, shrinks that while explosions go off, reports the death as complete, leaves a crawler
 * and then destroys the scaler together with the boss. The routine holds the boss by a Ref, which
 * it tests after a wait before using it again.
 */
#include "actors/AIActor.h"
#include "actors/AIAnimator.h"
#include "actors/HealthHaver.h"
#include "bosses/common/BossExplosions.h"
#include "core/OrvikMathCollege.h"
#include "core/OrvikUtility.h"
#include "core/Vector2Extensions.h"
#include "engine/math/Mathf.h"
#include "physics/PixelCollider.h"
#include "physics/SpeculativeRigidbody.h"
#include "run/EnemyDatabase.h"
#include "run/GameManager.h"

// The great blob bursts away until only what lived in it is left.
class DudirividDeathController : public OrvikBehaviour {
public:
    std::vector<Ref<GameObject>> explosionVfx;
    float explosionMidDelay = 0.3f;
    int explosionCount = 10;
    float finalScale = 0.1f;
    float crawlerSpawnDelay = 0.3f;
    std::string crawlerGuid;

    void WhenStarted() override {
        // Set at the start, long before the last blow, so that the death stays open until the
        // routine calls DeathAnimationComplete.
        healthHaver()->ManualDeathHandling = true;
        healthHaver()->OnPreDeath.Add<&DudirividDeathController::OnBossDeath>(this);
    }

private:
    void OnBossDeath(Vector2) {
        aiAnimator()->PlayUntilFinished("death", true);
        GameManager::Instance()->StartRoutine(OnDeathExplosionsCR(this));
    }

    // The routine is the game manager's, and ends by itself should the boss go before.
    static FreeRoutine OnDeathExplosionsCR(Ref<DudirividDeathController> self) {
        const PixelCollider* body = self->specRigidbody()->HitboxPixelCollider();
        // Measured once at full size. The explosion area below is scaled from these values, so
        // reading the shrinking body again would count the scale twice.
        const Vector2 min = body->UnitBottomLeft(), max = body->UnitTopRight();
        const Vector2 center = self->specRigidbody()->UnitCenter();  // it shrinks on the ground
        self->specRigidbody()->SetEnabled(false);
        Ref<GameObject> scaler = GameObject::Create("Dudirivid Scaler");
        // The scaler is put at the centre before the boss becomes its child, so that the boss
        // shrinks towards that point and isn't moved by the placing.
        scaler->transform()->SetPosition(Vector2Extensions::ToVector3ZUp(center));
        self->transform()->SetParent(scaler->transform());

        // With the defaults this is 0.3 * 10 = 3 seconds. With a count of 0 the loop is skipped,
        // and nothing is divided by it.
        const float duration = self->explosionMidDelay * static_cast<float>(self->explosionCount);
        float scale = 1, total = 0;
        for (int i = 0; i < self->explosionCount; ++i) {
            constexpr Vector2 kPadding(0.2f, 0.2f);
            // The corners are drawn in towards the centre with the boss: for a centre of 10, a min
            // of 8 and a scale of 0.5, the edge lies at 9.
            ExplodeOnBoss(
                *self, self->RandomExplosion(),
                OrvikUtility::RandomVector2(center + (min - center) * scale, center + (max - center) * scale, kPadding),
                duration - total);
            for (float elapsed = 0; elapsed < self->explosionMidDelay;) {
                co_await NextFrame();
                if (!self) co_return scaler->Destroy();
                elapsed += Time::DeltaTime();
                total += Time::DeltaTime();
                // total runs on over all explosions while elapsed starts again for each. Halfway,
                // at 1.5 of 3 seconds, the defaults give 0.55, which is then brought to a step of
                // 0.04.
                scale = OrvikMathCollege::QuantizeFloat(Mathf::Lerp(1, self->finalScale, total / duration), 0.04f);
                scaler->transform()->SetLocalScale({scale, scale, 1});
            }
        }
        SoundLastBlast(*self);
        // Both flags are set before the death is completed, because the boss is still needed
        // afterwards for the crawler and its last animation.
        self->aiActor()->StealthDeath = true;
        self->healthHaver()->persistsOnDeath = true;
        self->healthHaver()->DeathAnimationComplete();
        co_await Seconds(self->crawlerSpawnDelay);
        if (!self) co_return scaler->Destroy();
        self->LeaveCrawler(center);
        self->aiAnimator()->PlayUntilFinished("deadend", true);
        co_await Seconds(0.5f);
        scaler->Destroy();  // and the boss with it
    }

    GameObject* RandomExplosion() const {
        return explosionVfx.empty() ? nullptr : OrvikUtility::RandomElement(explosionVfx).Get();
    }
    void LeaveCrawler(Vector2 place) const {
        AIActor* prefab = EnemyDatabase::GetOrLoadByGuid(crawlerGuid);
        AIActor* crawler =
            prefab ? AIActor::Spawn(prefab, Vector2Extensions::ToIntVector2(place, VectorConversions::Floor),
                                    aiActor()->parentRoom)
                   : nullptr;
        // Keeps the crawler out of the automatic kill that goes with a boss's death.
        if (crawler) crawler->PreventAutoKillOnBossDeath = true;
    }
};
CLASS(DudirividDeathController, OrvikBehaviour, explosionVfx, explosionMidDelay, explosionCount, finalScale,
      crawlerSpawnDelay, crawlerGuid);
