#pragma once
#include "core/OrvikBehaviour.h"
#include "items/allies/IPlayerOrbital.h"

class BeamController;
class Gun;
class PlayerController;
class ProjectileVolleyData;

ENUM(HoveringGunControllerHoverPosition, OVERHEAD = 0, CIRCULATE = 1);
// What makes it fire.
ENUM(HoveringGunControllerFireType, ON_RELOAD = 0, ON_COOLDOWN = 1, ON_DODGED_BULLET = 2, ON_FIRED_GUN = 3);
ENUM(HoveringGunControllerAimType, NEAREST_ENEMY = 0, PLAYER_AIM = 1);

// A floating copy of a gun, which fires by itself above its owner's head, or circling him. Whoever makes one sets the
// fields and calls Initialize. Angles are degrees, times seconds.
class HoveringGunController : public OrvikBehaviour, public IPlayerOrbital {
public:
    using HoverPosition = HoveringGunControllerHoverPosition;
    using FireType = HoveringGunControllerFireType;
    using AimType = HoveringGunControllerAimType;

    HoverPosition Position = HoverPosition::OVERHEAD;
    FireType Trigger = FireType::ON_RELOAD;
    AimType Aim = AimType::NEAREST_ENEMY;
    float AimRotationAngularSpeed = 360;
    float ShootDuration = 2;  // of a beam, or of one volley after the other; 0 for a single one
    float CooldownTime = 1;
    bool OnlyOnEmptyReload = false;
    bool ConsumesTargetGunAmmo = false;
    float ChanceToConsumeTargetGunAmmo = 1;
    std::string ShootAudioEvent;
    std::string OnEveryShotAudioEvent;
    std::string FinishedShootingAudioEvent;

    void Initialize(Gun* targetGun, PlayerController* owner);
    Vector2 ShootPoint() const { return m_shootPointTransform->Position(); }
    // Turns there, or is turned at once.
    void AimAt(Vector2 point, bool instant = false);
    void Fire();

    void Reinitialize() override;
    Transform* GetTransform() override { return m_parentTransform; }
    void ToggleRenderer(bool visible) override;
    int GetOrbitalTier() const override { return m_orbitalTier; }
    void SetOrbitalTier(int tier) override { m_orbitalTier = tier; }
    int GetOrbitalTierIndex() const override { return m_orbitalTierIndex; }
    void SetOrbitalTierIndex(int tierIndex) override { m_orbitalTierIndex = tierIndex; }
    float GetOrbitalRadius() const override { return 2.5f; }
    float GetOrbitalRotationalSpeed() const override { return 120; }

    void EachFrameLate() override;
    void WhenDestroyed() override;

private:
    void TakeLookOf(const Gun& gun);

    void UpdatePosition();
    void ChooseAim();
    void KeepUpright(float angle);
    void HoverOverhead();
    void Circulate();

    void UpdateFiring();
    bool IsTriggered() const;
    void HandleFiredGun(Projectile* projectile, float effectChanceScalar);
    void HandleDodgedProjectileFire(Projectile* projectile);

    float WorldAngle() const { return m_parentTransform->EulerAngles().z; }
    void PostAudio(const std::string& eventName) const;
    void FireVolley(const ProjectileVolleyData& volley, PlayerController* source, float targetAngle,
                    std::optional<Vector2> overrideSpawnPoint);
    void DoSingleProjectile(const Projectile& projectileToSpawn, PlayerController* source, float targetAngle,
                            std::optional<Vector2> overrideSpawnPoint, bool doAudio);
    bool PayForShot() const;
    Routine FireVolleyForDuration(Ref<ProjectileVolleyData> volley, Ref<PlayerController> source, float duration);
    // On the owner, so that the beam ends in order when the hovering gun goes.
    static FreeRoutine HandleFireShortBeam(Ref<HoveringGunController> gun, Ref<Projectile> projectileToSpawn,
                                           Ref<PlayerController> source, float duration);
    static BeamController* BeginFiringBeam(const Projectile& projectileToSpawn, PlayerController* source,
                                           float targetAngle, Vector2 spawnPoint);

    bool m_initialized = false;
    Ref<Transform> m_parentTransform;      // turns towards the target
    Ref<Transform> m_shootPointTransform;  // where shots leave
    Ref<Gun> m_targetGun;
    Ref<PlayerController> m_owner;
    float m_currentAimTarget = 0;
    bool m_hasEnemyTarget = false;
    float m_fireCooldown = 0;
    Vector2 m_ownerCenterAverage;  // follows the owner smoothly
    int m_orbitalTier = 0;
    int m_orbitalTierIndex = 0;
};
