#include "actors/AIActor.h"
#include "actors/AIAnimator.h"
#include "actors/AIBulletBank.h"
#include "actors/HealthHaver.h"
#include "ai/AttackBehaviorGroup.h"
#include "ai/BehaviorSpeculator.h"
#include "bulletscript/BulletScriptSource.h"
#include "engine/audio/Audio.h"
#include "run/GameManager.h"
#include "view/ScreenShakeSettings.h"
#include "view/camera/CameraController.h"

// A boss that has had enough: half beaten, it roars, glows, and from then on has further attacks.
class BossTemper : public OrvikBehaviour {
public:
    float healthPercentage = 0.5f;
    std::string animation;
    std::string sound = "Play_BOSS_roar_01";
    Color glow{1, 0.25f, 0.1f, 0.25f};
    std::vector<std::string> attacks;  // the nicknames of those that come only then, or more often
    Ref<GameObject> ShootPoint;
    BulletScriptSelector outburst;  // what breaks out of it while it roars

    void EachFrame() override {
        const HealthHaver* health = healthHaver();
        if (m_isRoused || !health || health->IsDead() || health->GetCurrentHealthPercentage() > healthPercentage)
            return;
        m_isRoused = true;
        Rouse();
    }

private:
    void Rouse() {
        constexpr float kPause = 1;
        static const ScreenShakeSettings kShake{0.6f, 8, 0.4f, 0.4f};
        Audio::Post(sound, gameObject());
        aiActor()->RegisterOverrideColor(glow, "BossTemper");
        GameManager::Instance()->MainCameraController()->DoScreenShake(kShake, aiActor()->CenterPosition());
        if (!outburst.IsNull()) StartRoutine(BurstOut());
        BehaviorSpeculator* mind = behaviorSpeculator();
        for (const std::string& name : attacks) AttackBehaviorGroup::Enable(*mind, name);
        if (!mind->IsInterruptable()) return;  // it goes on with what it is doing, only redder
        mind->Interrupt();
        mind->SetGlobalCooldown(kPause);
        if (!animation.empty()) aiAnimator()->PlayForDurationOrUntilFinished(animation, kPause, true);
    }

    Routine BurstOut() {
        constexpr float kWarning = 0.45f;
        co_await Seconds(kWarning);
        if (healthHaver()->IsAlive()) BulletScriptSource::Run(ShootPoint, bulletBank(), outburst);
    }

    bool m_isRoused = false;
};
CLASS(BossTemper, OrvikBehaviour, healthPercentage, animation, sound, glow, attacks, ShootPoint, outburst);
