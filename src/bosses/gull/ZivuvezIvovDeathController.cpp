#include "actors/HealthHaver.h"
#include "combat/shots/SkyRocket.h"
#include "core/OrvikBehaviour.h"
#include "engine/scene/Scene.h"
#include "run/GameManager.h"

// The bird's rockets don't outlive it.
class ZivuvezIvovDeathController : public OrvikBehaviour {
public:
    void WhenStarted() override { healthHaver()->OnPreDeath.Add<&ZivuvezIvovDeathController::OnBossDeath>(this); }
    void WhenDestroyed() override {
        if (GameManager::HasInstance()) Cleanup();
    }

private:
    void OnBossDeath(Vector2) { Cleanup(); }
    static void Cleanup() {
        for (SkyRocket* rocket : FindAll<SkyRocket>()) rocket->DieInAir();
    }
};
CLASS(ZivuvezIvovDeathController, OrvikBehaviour);
