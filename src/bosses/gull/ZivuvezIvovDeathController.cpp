/*
 * Runs what follows the death of the boss: rockets in the air are ended, players and camera are
 * let go, and a routine sets off blasts and feathers. The handler hangs on OnPreDeath; if the
 * object is removed without a death, WhenDestroyed still reaches Cleanup.
 */
#include "actors/AIActor.h"
#include "actors/HealthHaver.h"
#include "bosses/common/BossExplosions.h"
#include "combat/shots/SkyRocket.h"
#include "core/OrvikBehaviour.h"
#include "core/Vector2Extensions.h"
#include "engine/math/Random.h"
#include "engine/scene/Scene.h"
#include "physics/SpeculativeRigidbody.h"
#include "player/PlayerController.h"
#include "run/GameManager.h"
#include "view/camera/CameraController.h"
#include "world/debris/DebrisObject.h"

using Vector2Extensions::ToVector3ZUp;

// The bird's rockets don't outlive it. Of its feathers there is no end.
class ZivuvezIvovDeathController : public OrvikBehaviour {
public:
    std::vector<Ref<GameObject>> explosionVfx;
    std::vector<Ref<GameObject>> feathers;
    int burstCount = 12;
    float burstMidDelay = 0.15f;

    void WhenStarted() override { healthHaver()->OnPreDeath.Add<&ZivuvezIvovDeathController::OnBossDeath>(this); }
    void WhenDestroyed() override {
        // While the program shuts down the GameManager may be gone already, and then no search for
        // rockets is made.
        if (GameManager::HasInstance()) Cleanup();
    }

private:
    void OnBossDeath(Vector2) {
        Cleanup();
        for (PlayerController* player : GameManager::Instance()->AllPlayers())  // it lies there until the floor ends
            if (player) player->BossKillingMode.LetGo(aiActor());
        // The counterpart of AddFocusPoint in the intro's LetBossFight.
        GameManager::Instance()->MainCameraController()->RemoveFocusPoint(specRigidbody());
        StartRoutine(LoseFeathers());
    }
    Routine LoseFeathers() {
        constexpr int kFeathers = 3;
        constexpr float kForce = 5;
        for (int i = 0; i < burstCount; ++i) {
            // The last argument shrinks with the time the loop still has: 0.15 * 12 = 1.8 at
            // first, 0.15 in the last round.
            ExplodeSomewhereOnBoss(*this, explosionVfx, 0.5f, burstMidDelay * static_cast<float>(burstCount - i));
            // With the default count at most 12 * 3 = 36 pieces; a null piece is passed over.
            for (int feather = 0; feather < kFeathers; ++feather)
                if (DebrisObject* piece = BreakOffBoss(*this, feathers, specRigidbody()->UnitCenter()))
                    piece->Trigger(ToVector3ZUp(Random::InsideUnitCircle() * kForce, kForce), 1);
            co_await Seconds(burstMidDelay);
        }
        ShakeByLastBlast(*this);
    }
    static void Cleanup() {
        for (SkyRocket* rocket : FindAll<SkyRocket>()) rocket->DieInAir();
    }
};
CLASS(ZivuvezIvovDeathController, OrvikBehaviour, explosionVfx, feathers, burstCount, burstMidDelay);
