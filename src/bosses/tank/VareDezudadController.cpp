/*
 * Runs what the tank shows besides its movement. At the start it collects the turrets and exhaust
 * systems among its children, so children added later are not driven. Each frame it aims the
 * turrets by their place relative to the main gun and switches the exhaust by the velocity that
 * the behaviours ask for. It also listens to the driver's animations, and the first fitting clip
 * starts the routine that opens the hatch and throws its lid.
 */
#include "actors/AIActor.h"
#include "actors/AIAnimator.h"
#include "actors/HealthHaver.h"
#include "bosses/tank/VareDezudadMiniTurretController.h"
#include "core/OrvikMathCollege.h"
#include "core/Over.h"
#include "core/Vector3Extensions.h"
#include "engine/audio/Audio.h"
#include "engine/gfx/ParticleSystem.h"
#include "physics/SpeculativeRigidbody.h"
#include "render/spkBaseSprite.h"
#include "render/spkSpriteAnimationClip.h"
#include "render/spkSpriteAnimator.h"
#include "run/GameManager.h"
#include "world/effects/VFXPool.h"

// The tank: its small turrets, its exhaust, and the hatch that its driver throws off when he has had enough.
class VareDezudadController : public OrvikBehaviour {
public:
    Ref<GameObject> mainGun;
    float backTurretOffset = 30;  // degrees beside the target
    Ref<spkSpriteAnimator> guy;
    Ref<spkSpriteAnimator> hatch;
    Ref<GameObject> hatchPopObject;
    VFXPool hatchPopVfx;
    float hatchFlyTime = 1;
    Vector2 hatchFlySpeed{8, 20};

    void WhenStarted() override {
        m_miniTurrets = Own<VareDezudadMiniTurretController>();
        m_exhaustParticleSystems = Own<ParticleSystem>();
        aiActor()->SetOverrideHitEnemies(true);
        guy->OnPlayAnimationCalled.Add<&VareDezudadController::OnGuyAnimation>(this);
        for (const spkSpriteAnimator* part : {hatch.Get(), guy.Get()})
            healthHaver()->RegisterBodySprite(part->GetComponent<spkBaseSprite>());
    }

    void EachFrame() override {
        // Without a target the turrets keep the mode and angle they were last given.
        if (const SpeculativeRigidbody* target = aiActor()->TargetRigidbody())
            AimTurrets(target->GetUnitCenter(ColliderType::HitBox));
        UpdateExhaust();
    }

    void WhenDestroyed() override {
        Audio::Post("Stop_BOSS_tank_idle_01", gameObject());
        OrvikBehaviour::WhenDestroyed();
    }

private:
    template <class T>
    std::vector<Ref<T>> Own() const {
        auto found = gameObject()->GetComponentsInChildren<T>();
        return {found.begin(), found.end()};
    }

    // Those in front fire at the target, those behind past the tank.
    void AimTurrets(Vector2 target) {
        using AimMode = VareDezudadMiniTurretController::AimMode;
        const Vector2 gun = mainGun->transform()->Position();
        for (VareDezudadMiniTurretController* turret : m_miniTurrets) {
            const Vector2 place = turret->transform()->Position();
            const bool isInFront = Vector2::Distance(place, target) < Vector2::Distance(gun, target);
            turret->aimMode = isInFront ? AimMode::AtPlayer : AimMode::Away;
            // Cleared first, so that a turret which has come round to the front does not keep the
            // angle from its time behind.
            turret->OverrideAngle.reset();
            if (isInFront) continue;
            // Tells on which side of the gun the turret lies, seen from the target. The wrap
            // matters where the bearings straddle the jump of the angle: 179 and -179 differ by
            // -2, not by 358.
            const float side = OrvikMathCollege::ClampAngle180(ToAngle(place - target) - ToAngle(gun - target));
            // The offset turns the shot away from the gun's side. With the target at (0,0), the
            // gun at (10,0) and the turret at (12,2), side is about 9.5, so the bearing of about
            // 189.5 becomes 159.5 and the shot passes above the target.
            turret->OverrideAngle = ToAngle(target - place) + (side < 0 ? backTurretOffset : -backTurretOffset);
        }
    }

    void UpdateExhaust() {
        constexpr int kPause = 4;  // frames
        constexpr float kBackwards = 170;
        const Vector2 way = aiActor()->BehaviorVelocity;
        const bool isReversing = way != Vector2() && OrvikMathCollege::AbsAngleBetween(
                                                         ToAngle(way), aiAnimator()->FacingDirection()) > kBackwards;
        // Reversing stops the smoke at once. Afterwards the count has to pass 5, so it returns on
        // the sixth frame in a row without reversing; standing still counts among those.
        m_exhaustFrameCount = isReversing ? 0 : m_exhaustFrameCount + 1;
        for (ParticleSystem* exhaust : m_exhaustParticleSystems) exhaust->emits = m_exhaustFrameCount > kPause + 1;
    }

    void OnGuyAnimation(spkSpriteAnimator*, spkSpriteAnimationClip* clip) {
        if (m_hasPoppedHatch || (clip->name != "guy_in_gun" && !clip->name.starts_with("guy_fire"))) return;
        // Set before the routine starts, so later firing clips cannot throw a second lid.
        m_hasPoppedHatch = true;
        StartRoutine(PopHatch());
    }

    Routine PopHatch() {
        constexpr float kHeight = 7;
        hatch->Play("hatch_open");
        hatchPopVfx.SpawnAtLocalPosition({}, 0, hatch->gameObject()->transform());
        // Without a lid to throw, the hatch still opens and shows its effect.
        if (!hatchPopObject) co_return;
        Ref<GameObject> lid = GameObject::Instantiate(hatchPopObject, hatch->gameObject()->transform()->Position());
        auto* picture = lid->GetComponent<spkBaseSprite>();
        picture->HeightOffGround = kHeight;
        // The lambda borrows lid and picture, which live in the routine's frame until the wait is
        // over. The lid shrinks from full size to nothing as part goes from 0 to 1, and its depth
        // is renewed after each move.
        co_await During(hatchFlyTime, InvariantTime, [&](float part) {
            lid->transform()->SetPosition(lid->transform()->Position() + Vector3(hatchFlySpeed * Time::DeltaTime()));
            lid->transform()->SetLocalScale(Vector3::One() * (1 - part));
            picture->UpdateZDepth();
        });
        lid->Destroy();
    }

    std::vector<Ref<VareDezudadMiniTurretController>> m_miniTurrets;
    std::vector<Ref<ParticleSystem>> m_exhaustParticleSystems;
    int m_exhaustFrameCount = 0;
    bool m_hasPoppedHatch = false;
};
CLASS(VareDezudadController, OrvikBehaviour, mainGun, backTurretOffset, guy, hatch, hatchPopObject, hatchPopVfx,
      hatchFlyTime, hatchFlySpeed);
