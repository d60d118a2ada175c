#include "actors/HealthHaver.h"
#include "engine/scene/Routines.h"
#include "player/PlayerController.h"
#include "run/GameManager.h"
#include "run/StaticReferenceManager.h"

// For scenes that show how a past ends: a few shots beat its boss, and nothing harms the hero.
class PastShow : public Component {
public:
    float BossHealth = 20;

    void WhenStarted() override { Routines::Start(nullptr, MakeItEasy(BossHealth)); }

private:
    // Outlives this scene.
    static FreeRoutine MakeItEasy(float bossHealth) {
        for (;; co_await NextFrame()) {
            const PlayerController* hero =
                GameManager::HasInstance() ? GameManager::Instance()->PrimaryPlayer() : nullptr;
            if (!hero) continue;
            hero->healthHaver()->SetIsVulnerable(false, "PastShow");
            for (HealthHaver* health : StaticReferenceManager::AllHealthHavers)
                if (health && health->IsBoss() && health->GetCurrentHealth() > bossHealth)
                    health->ForceSetCurrentHealth(bossHealth);
        }
    }
};
CLASS(PastShow, Component, BossHealth);
