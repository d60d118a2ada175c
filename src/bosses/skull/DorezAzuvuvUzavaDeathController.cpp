/*
 * Plays out the boss's death in two routines that start together in OnBossDeath. One sets off the
 * blasts, hides the skull and reports the end through EndBoss; the other lets the powder thin and
 * at last destroys the object. ManualDeathHandling is set beforehand so that the death can run at
 * this pace.
 */
#include "actors/AIActor.h"
#include "actors/AIAnimator.h"
#include "actors/HealthHaver.h"
#include "bosses/common/BossEnd.h"
#include "bosses/common/BossExplosions.h"
#include "bosses/skull/SkullPowder.h"
#include "core/OrvikUtility.h"
#include "core/Over.h"
#include "engine/gfx/ParticleSystem.h"
#include "engine/gfx/Renderer.h"
#include "engine/math/Mathf.h"
#include "physics/PixelCollider.h"
#include "physics/SpeculativeRigidbody.h"

// The huge skull bursts, and its powder thins out over the place.
class DorezAzuvuvUzavaDeathController : public OrvikBehaviour {
public:
    std::vector<Ref<GameObject>> explosionVfx;
    float explosionMidDelay = 0.3f;
    int explosionCount = 10;
    Ref<GameObject> bigExplosionVfx;

    void WhenStarted() override {
        healthHaver()->ManualDeathHandling = true;
        healthHaver()->OnPreDeath.Add<&DorezAzuvuvUzavaDeathController::OnBossDeath>(this);
    }

private:
    void OnBossDeath(Vector2) {
        aiAnimator()->PlayUntilCancelled("death", true);
        StartRoutine(OnDeathExplosionsCR());
        StartRoutine(HandleParticleSystemsCR());
    }

    Routine OnDeathExplosionsCR() {
        const Ref<PixelCollider> body = specRigidbody()->HitboxPixelCollider();
        for (int i = 0; i < explosionCount; ++i) {
            // The last argument is the time left until the big blast: with 10 blasts 0.3 seconds
            // apart it is 3 seconds for the first and 0.3 for the last.
            ExplodeSomewhereOnBoss(*this, explosionVfx, 0.2f,
                                   explosionMidDelay * static_cast<float>(explosionCount - i));
            co_await Seconds(explosionMidDelay);
        }
        ShowOnBoss(*this, bigExplosionVfx, body->UnitCenter());
        SoundLastBlast(*this);
        aiActor()->StealthDeath = true;
        healthHaver()->persistsOnDeath = true;
        // The skull is hidden, not destroyed, because the powder routine still runs on this
        // object.
        specRigidbody()->SetEnabled(false);
        aiActor()->ToggleRenderers(false);
        renderer()->SetEnabled(false);
        EndBoss(*healthHaver(), [] {});  // the powder goes later
    }

    Routine HandleParticleSystemsCR() {
        constexpr float kThinning = 6;
        const SkullPowder powder = SkullPowder::Of(*aiActor());
        if (powder.trail) OrvikUtility::EnableEmission(powder.trail, false);
        if (powder.main) {
            const float rate = OrvikUtility::GetEmissionRate(powder.main);
            // Taken off the skull, so that the powder already in the air doesn't go with
            // gameObject. Halfway through the thinning, a rate of 100 has become 50.
            powder.main->transform()->SetParent(nullptr);
            co_await During(
                kThinning, [&](float part) { OrvikUtility::SetEmissionRate(powder.main, Mathf::Lerp(rate, 0, part)); });
            OrvikUtility::SetEmissionRate(powder.main, 0);
        }
        // Ends the whole object, so the blasts must take less than the six seconds of thinning; by
        // default they take 3.
        gameObject()->Destroy();
    }
};
CLASS(DorezAzuvuvUzavaDeathController, OrvikBehaviour, explosionVfx, explosionMidDelay, explosionCount,
      bigExplosionVfx);
