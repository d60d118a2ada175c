#pragma once
#include "combat/shots/ProjectileData.h"
#include "core/OrvikBehaviour.h"

class Gun;
class PlayerHandController;

// Whether a gun is drawn behind the body, by the direction in which that faces.
struct GunHandControllerDirectionalAnimationBoolSixWay {
    bool Back = false, BackRight = false, ForwardRight = false, Forward = false, ForwardLeft = false, BackLeft = false;
    bool IsBehindBody(float angle) const;
};
struct GunHandControllerDirectionalAnimationBoolEightWay {
    bool North = false, NorthEast = false, East = false, SouthEast = false, South = false, SouthWest = false,
         West = false, NorthWest = false;
    bool IsBehindBody(float angle) const;
};

// A hand of an enemy that holds a gun of its own, aims it and fires bursts with it.
class GunHandController : public OrvikBehaviour {
public:
    using DirectionalAnimationBoolSixWay = GunHandControllerDirectionalAnimationBoolSixWay;
    using DirectionalAnimationBoolEightWay = GunHandControllerDirectionalAnimationBoolEightWay;

    int GunId = -1;
    Ref<Projectile> OverrideProjectile;
    bool UsesOverrideProjectileData = false;
    ProjectileData OverrideProjectileData;
    Ref<GunHandController> GunFlipMaster;  // turns over when that hand does
    Ref<PlayerHandController> handObject;
    bool isEightWay = false;
    DirectionalAnimationBoolSixWay gunBehindBody;
    DirectionalAnimationBoolEightWay gunBehindBodyEight;

    // A burst, in seconds.
    float PreFireDelay = 0;
    int NumShots = 0;
    float ShotCooldown = 0;
    float Cooldown = 0;
    bool RampBullets = false;
    float RampStartHeight = 2;
    float RampTime = 1;

    void StartFiring();
    void Fire(std::optional<float> angleOffset = {});
    void CeaseAttack();
    bool IsReady() const { return !m_isFiring && m_cooldown <= 0; }
    ::Gun* Gun() const { return m_gun; }

    void WhenStarted() override;
    void EachFrame() override;

private:
    void CreateGun();
    void AttachHand();
    void ChooseProjectile();
    void PlaceGunInDepth();
    void HandleGunFlipping();
    void UpdateBurst();

    Ref<AIActor> m_body;
    Ref<::Gun> m_gun;
    ProjectileData m_overrideProjectileData;
    Vector2 m_targetLocation;  // where the target was last
    float m_gunAngle = 0;
    bool m_gunFlipped = false;
    bool m_isFiring = false;
    int m_shotsFired = 0;
    float m_shotCooldown = 0;  // to the next shot of the burst
    float m_cooldown = 0;
};
