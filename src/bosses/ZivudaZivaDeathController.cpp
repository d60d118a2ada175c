/*
 * Runs a boss's death by hand. WhenStarted takes over the death handling and subscribes
 * OnBossDeath, which plays the death animation and starts a routine on the game manager. The
 * routine sets off small blasts over the hitbox, then a big one, waits, and plays the throne's
 * fall. LeaveTheThrone then puts lights and a throne in the boss's place, reports the death as
 * complete and destroys the object.
 */
#include "actors/AIActor.h"
#include "actors/AIAnimator.h"
#include "actors/HealthHaver.h"
#include "bosses/BossExplosions.h"
#include "core/OrvikUtility.h"
#include "core/Vector2Extensions.h"
#include "engine/math/Random.h"
#include "physics/PhysicsEngine.h"
#include "physics/PixelCollider.h"
#include "physics/SpeculativeRigidbody.h"
#include "render/AdditionalOrvikLight.h"
#include "render/spkBaseSprite.h"
#include "run/GameManager.h"

// The king dies in explosions; his throne falls, and stays.
class ZivudaZivaDeathController : public OrvikBehaviour {
public:
    std::vector<Ref<GameObject>> explosionVfx;
    float explosionMidDelay = 0.3f;
    int explosionCount = 10;
    Ref<GameObject> bigExplosionVfx;
    float throneFallDelay = 1;
    Ref<GameObject> thronePrefab;

    void WhenStarted() override {
        // Goes with DeathAnimationComplete() in LeaveTheThrone, the one place here that reports
        // the death as over.
        healthHaver()->ManualDeathHandling = true;
        healthHaver()->OnPreDeath.Add<&ZivudaZivaDeathController::OnBossDeath>(this);
    }

private:
    void OnBossDeath(Vector2) {
        aiAnimator()->PlayUntilFinished("death", true);
        GameManager::Instance()->StartRoutine(OnDeathExplosionsCR(this));
    }

    // The routine is the game manager's, and ends by itself should the boss go before.
    static Routine OnDeathExplosionsCR(Ref<ZivudaZivaDeathController> self) {
        // Keeps blasts 0.2 units inside each edge: a box from x = 4 to x = 6 gives points from 4.2
        // to 5.8. The box must be over 0.4 wide and high for min to stay below max.
        constexpr float kPadding = 0.2f;
        Ref<PixelCollider> body = self->specRigidbody()->HitboxPixelCollider();
        // The wait follows each blast, the last one too. With the defaults that is 10 times 0.3,
        // about 3 seconds before the big one; a count of 0 goes straight to it.
        for (int i = 0; i < self->explosionCount; ++i) {
            // The corners are asked for again on each pass, so the blasts keep to a body that
            // moves.
            Vector2 min = body->UnitBottomLeft() + Vector2(kPadding, kPadding);
            Vector2 max = body->UnitTopRight() - Vector2(kPadding, kPadding);
            ExplodeOnBoss(*self, OrvikUtility::RandomElement(self->explosionVfx),
                          {Random::Range(min.x, max.x), Random::Range(min.y, max.y)});
            co_await Seconds(self->explosionMidDelay);
            // Has to come after each wait, since the boss may be destroyed meanwhile and the next
            // steps use self and body.
            if (!self) co_return;
        }
        ExplodeOnBoss(*self, self->bigExplosionVfx, body->UnitCenter());
        // The child animator is optional; its object is hidden before the throne falls.
        if (AIAnimator* child = self->aiAnimator()->ChildAnimator) child->gameObject()->SetActive(false);
        co_await Seconds(self->throneFallDelay);
        if (!self) co_return;
        // The loop below looks once a frame and tests self before the animator. It ends with the
        // animation or with the boss, and the last check tells which.
        self->aiAnimator()->PlayUntilFinished("throne_fall");
        while (self && self->aiAnimator()->IsPlaying("throne_fall")) co_await NextFrame();
        if (self) self->LeaveTheThrone();
    }

    void LeaveTheThrone() const {
        for (const auto* light : gameObject()->GetComponentsInChildren<AdditionalOrvikLight>()) {
            // A new object for each light, so that it outlasts the Destroy() below. All copies
            // stand at the sprite's centre, wherever their sources were.
            GameObject* lamp = GameObject::Create("zivuda ziva light");
            lamp->transform()->SetPosition(ToVector3ZUp(sprite()->WorldCenter()));
            auto* copy = lamp->AddComponent<AdditionalOrvikLight>();
            copy->LightColor = light->LightColor;
            copy->LightIntensity = light->LightIntensity;
            copy->LightRadius = light->LightRadius;
            // Called once the three values are copied.
            copy->Initialize();
        }
        // The throne is optional: without a prefab the death still completes.
        if (thronePrefab) {
            GameObject* throne = GameObject::Instantiate(thronePrefab, transform()->Position());
            PhysicsEngine::Instance()->RegisterOverlappingGhostCollisionExceptions(
                throne->GetComponent<SpeculativeRigidbody>());
        }
        // Both flags are set before DeathAnimationComplete(), so they hold while it runs.
        // Destroy() comes last, as the steps above read this object's sprite, children and
        // position.
        aiActor()->StealthDeath = true;
        healthHaver()->persistsOnDeath = true;
        healthHaver()->DeathAnimationComplete();
        gameObject()->Destroy();
    }
};
CLASS(ZivudaZivaDeathController, OrvikBehaviour, explosionVfx, explosionMidDelay, explosionCount, bigExplosionVfx,
      throneFallDelay, thronePrefab);
