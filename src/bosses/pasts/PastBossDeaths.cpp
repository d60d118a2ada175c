/*
 * Ties two bosses to their pasts: each listens for OnPreDeath on its own health and passes its
 * transform to the controller of its past, which carries on from there. A third class only ends an
 * effect after an intro.
 */
#include "actors/AIAnimator.h"
#include "actors/HealthHaver.h"
#include "bosses/common/SpecificIntroDoer.h"
#include "engine/scene/Scene.h"
#include "world/pasts/ConvictPastController.h"
#include "world/pasts/RobotPastController.h"

// Bosses whose past goes on when they die.

class BossFinalConvictDeathController : public OrvikBehaviour {
public:
    void WhenStarted() override { healthHaver()->OnPreDeath.Add<&BossFinalConvictDeathController::OnBossDeath>(this); }

private:
    void OnBossDeath(Vector2) {
        // The transform lets the past go on from where the boss stands. Without such a controller
        // in the scene, nothing happens.
        if (auto* past = FindFirst<ConvictPastController>()) past->OnBossKilled(transform());
    }
};
CLASS(BossFinalConvictDeathController, OrvikBehaviour);

class BossFinalRobotDeathController : public OrvikBehaviour {
public:
    void WhenStarted() override {
        healthHaver()->OnPreDeath.Add<&BossFinalRobotDeathController::OnBossDeath>(this);
        healthHaver()->OverrideKillCamTime = 1;
    }

private:
    void OnBossDeath(Vector2) {
        if (auto* past = FindFirst<RobotPastController>()) past->OnBossKilled(transform());
    }
};
CLASS(BossFinalRobotDeathController, OrvikBehaviour);

// He lights a torch, and throws it away before the fight.
class BossFinalRobotIntroDoer : public SpecificIntroDoer {
public:
    // The effect is stopped by name when the intro ends, so it doesn't go on into the fight.
    void EndIntro() override { aiAnimator()->StopVfx("torch_intro"); }
};
CLASS(BossFinalRobotIntroDoer, SpecificIntroDoer);
