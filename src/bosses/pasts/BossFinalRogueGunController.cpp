/*
 * Times the guns of the great ship and gives two kinds of them, a sweeping beam and a bullet
 * pattern. The base class counts down and calls Fire; the derived gun then reports through
 * IsFinished when the shot is over, and only then does the countdown go on. A triggered gun skips
 * the countdown and waits for someone to call Fire. The ship's death reaches each gun through
 * OnPreDeath and ends its fire.
 */
#include "bosses/pasts/BossFinalRogueGunController.h"

#include "actors/AIActor.h"
#include "actors/HealthHaver.h"
#include "ai/BehaviorSpeculator.h"
#include "ai/ShootBehavior.h"
#include "bosses/pasts/BossFinalRogueController.h"
#include "combat/beams/BasicBeamController.h"
#include "combat/shots/Projectile.h"
#include "core/OrvikMathCollege.h"
#include "core/OrvikTime.h"
#include "core/Over.h"
#include "engine/math/Mathf.h"
#include "render/spkBaseSprite.h"
#include "run/GameManager.h"
#include "view/ScreenShakeSettings.h"
#include "view/camera/CameraController.h"
#include "view/lights/AdditionalOrvikLight.h"

CLASS(BossFinalRogueGunController, OrvikBehaviour, ship, fireType, initialDelay, delay);

void BossFinalRogueGunController::WhenStarted() {
    // A gun that starts as triggered keeps a timer of 0, so if it is made timed later, it fires in
    // the first frame in which it may.
    if (fireType == FireType::Timed) m_shotTimer = initialDelay;
    ship->healthHaver()->OnPreDeath.Add<&BossFinalRogueGunController::HandleShipDeath>(this);
}

void BossFinalRogueGunController::WhenDestroyed() {
    // The ship can go before its guns, and then there is nothing left to unsubscribe from.
    if (ship && ship->healthHaver())
        ship->healthHaver()->OnPreDeath.Remove<&BossFinalRogueGunController::HandleShipDeath>(this);
}

void BossFinalRogueGunController::EachFrame() {
    if (!ship || !ship->aiActor()->IsEnabled() || !ship->behaviorSpeculator()->IsEnabled()) return;
    // The delay counts from the end of a shot, not from its start. A beam of 6 seconds with a
    // delay of 2 starts again after 8 seconds at the soonest, plus the time the beam takes to
    // vanish.
    if (fireType != FireType::Timed || !IsFinished()) return;
    m_shotTimer -= OrvikTime::DeltaTime();
    if (m_shotTimer > 0) return;
    Fire();
    m_shotTimer = delay;
}

// Sweeps a beam to one side and back.
class BossFinalRogueLaserGun : public BossFinalRogueGunController {
public:
    Ref<Transform> beamTransform;
    Ref<Projectile> beamProjectile;
    float fireTime = 6;
    bool doScreenShake = false;
    ScreenShakeSettings screenShake;
    float sweepAngle = 0;
    float sweepAwayTime = 0;
    float sweepBackTime = 0;
    Ref<AdditionalOrvikLight> LightToTrigger;

    void Fire() override {
        // Set before FireBeam starts, since its loop runs only while this holds.
        m_firingLaser = true;
        m_fireTimer = fireTime;
        SetLaserAngle(kDown);
        if (LightToTrigger) LightToTrigger->ManuallyDoBulletSpawnedFade();
        StartRoutine(FireBeam());
        StartRoutine(Sweep());
        if (doScreenShake) Camera()->DoContinuousScreenShake(screenShake, this);
    }
    // After CeaseFire the beam takes a while to vanish, and the gun counts as busy until it has.
    bool IsFinished() const override { return !m_firingLaser && !m_laserBeam; }
    void CeaseFire() override {
        if (LightToTrigger) LightToTrigger->EndEarly();
        // This doesn't destroy the beam. FireBeam sees the flag, tells the beam to cease and keeps
        // it at the muzzle until it is gone.
        m_firingLaser = false;
        if (doScreenShake) Camera()->StopContinuousScreenShake(this);
    }

    void EachFrame() override {
        BossFinalRogueGunController::EachFrame();
        // At 0 or below no shot is being timed, so one countdown calls CeaseFire once.
        if (m_fireTimer <= 0) return;
        m_fireTimer -= OrvikTime::DeltaTime();
        if (m_fireTimer <= 0) CeaseFire();
    }
    void EachFrameLate() override {
        if (m_laserBeam) m_laserBeam->LateUpdatePosition(beamTransform->Position());
    }
    void WhenDestroyed() override {
        // The beam is an object of its own without the gun as parent, so it has to be ended along
        // with the gun.
        DropBeam();
        BossFinalRogueGunController::WhenDestroyed();
    }

protected:
    void HandleShipDeath(Vector2 direction) override {
        BossFinalRogueGunController::HandleShipDeath(direction);
        if (LightToTrigger) LightToTrigger->EndEarly();
        // The base call has let the beam cease slowly through CeaseFire. A dead ship's beam goes
        // at once.
        DropBeam();
    }

private:
    static constexpr float kDown = -90;

    static CameraController* Camera() { return GameManager::Instance()->MainCameraController(); }

    // The angle counts from the right, with -90 pointing down, while the gun's picture is drawn
    // pointing down. So -90 turns the picture by 0, and -60 by 30.
    void SetLaserAngle(float degrees) {
        m_laserAngle = degrees;
        transform()->SetRotation(Quaternion::Euler(0, 0, degrees - kDown));
    }

    void DropBeam() {
        // Both loops in FireBeam test the beam, so they run out once it is dropped.
        m_firingLaser = false;
        if (m_laserBeam) m_laserBeam->DestroyBeam();
        m_laserBeam = nullptr;
    }

    // Angles here count from straight down: a sweepAngle of 30 goes from -90 to -60 and back. The
    // sweep has its own times, apart from fireTime; with 2 seconds each way and a fireTime of 6,
    // the beam stands still for the last 2.
    Routine Sweep() {
        auto turn = [this](float from, float to) {
            return [this, from, to](float part) {
                SetLaserAngle(Mathf::SmoothStep(from, to, part) + kDown);
                if (sprite()) sprite()->UpdateZDepth();
            };
        };
        co_await Over(sweepAwayTime, turn(0, sweepAngle));
        co_await Over(sweepBackTime, turn(sweepAngle, 0));
    }

    Routine FireBeam() {
        GameObject* made = GameObject::Instantiate(beamProjectile->gameObject());
        m_laserBeam = made->GetComponent<BasicBeamController>();
        m_laserBeam->Owner = ship->aiActor();
        // Whom the beam hits is read from the projectile it is made from.
        m_laserBeam->HitsPlayers = beamProjectile->collidesWithPlayer;
        m_laserBeam->HitsEnemies = beamProjectile->collidesWithEnemies;
        m_laserBeam->ContinueBeamArtToWall = true;
        while (m_laserBeam && m_firingLaser) {
            m_laserBeam->Origin = beamTransform->Position();
            m_laserBeam->Direction =
                OrvikMathCollege::DegreesToVector(OrvikMathCollege::ClampAngle360(m_laserAngle), 10);
            // While time stands still the wait repeats, and the beam's origin and direction are
            // left as they are.
            do co_await NextFrame();
            while (Time::TimeScale() == 0);
        }
        if (m_laserBeam) {
            m_laserBeam->CeaseAttack();
            m_laserBeam->SelfUpdate = false;
        }
        // The reference turns null when the beam is destroyed, which ends this routine and makes
        // IsFinished true.
        for (; m_laserBeam; co_await NextFrame()) m_laserBeam->Origin = beamTransform->Position();
    }

    bool m_firingLaser = false;
    float m_laserAngle = kDown;
    float m_fireTimer = 0;
    Ref<BasicBeamController> m_laserBeam;
};
CLASS(BossFinalRogueLaserGun, BossFinalRogueGunController, beamTransform, beamProjectile, fireTime, doScreenShake,
      screenShake, sweepAngle, sweepAwayTime, sweepBackTime, LightToTrigger);

// Fires a pattern.
class BossFinalRogueBulletScriptGun : public BossFinalRogueGunController {
public:
    // The leading colons name the type, which the member of the same name would otherwise hide.
    Ref<::ShootBehavior> ShootBehavior;

    void WhenStarted() override {
        BossFinalRogueGunController::WhenStarted();
        // The behavior works for the ship's actor and shooter, but this gun drives it, frame by
        // frame.
        ShootBehavior->Init(ship->gameObject(), ship->aiActor(), ship->aiShooter());
        ShootBehavior->Start();
    }
    void EachFrame() override {
        BossFinalRogueGunController::EachFrame();
        // The time is handed over before Upkeep and ContinuousUpdate. Upkeep runs even when no
        // pattern does.
        ShootBehavior->SetDeltaTime(OrvikTime::DeltaTime());
        ShootBehavior->Upkeep();
        if (!m_isRunning || ShootBehavior->ContinuousUpdate() != ContinuousBehaviorResult::Finished) return;
        m_isRunning = false;
        ShootBehavior->EndContinuousUpdate();
    }

    void Fire() override {
        const BehaviorResult result = ShootBehavior->Update();
        // With another result there is nothing to continue, so the gun counts as finished at once
        // and a timed gun starts its delay.
        if (result == BehaviorResult::RunContinuousInClass || result == BehaviorResult::RunContinuous)
            m_isRunning = true;
    }
    bool IsFinished() const override { return !m_isRunning; }
    void CeaseFire() override {
        if (m_isRunning) ShootBehavior->EndContinuousUpdate();
    }

private:
    bool m_isRunning = false;
};
CLASS(BossFinalRogueBulletScriptGun, BossFinalRogueGunController, ShootBehavior);
