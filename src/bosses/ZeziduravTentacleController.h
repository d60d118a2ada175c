#pragma once
#include "combat/ProjectileData.h"
#include "core/OrvikBehaviour.h"

class BulletScriptSource;
class DirectionalAnimation;
class Gun;
struct BulletScriptSelector;

// For each side to which the boss may face.
struct ZeziduravTentacleControllerDirectionalAnimationBool {
    bool Back = false;
    bool BackRight = false;
    bool ForwardRight = false;
    bool Forward = false;
    bool ForwardLeft = false;
    bool BackLeft = false;
};

// A tentacle of the one-eyed boss, with a gun of its own.
class ZeziduravTentacleController : public OrvikBehaviour {
public:
    using DirectionalAnimationBool = ZeziduravTentacleControllerDirectionalAnimationBool;

    Ref<DirectionalAnimation> IdleAnimation;
    Ref<DirectionalAnimation> ShootAnimation;
    int GunId = 0;
    Ref<::Projectile> OverrideProjectile;
    bool UsesOverrideProjectileData = false;
    ProjectileData OverrideProjectileData;
    float FireTime = 0;      // of one attack
    float ShotCooldown = 0;  // fires without a break when not above 0
    float Cooldown = 0;
    DirectionalAnimationBool gunBehindTentacle;
    DirectionalAnimationBool tentacleBehindBody;
    bool RampBullets = false;  // that begin high and come down
    float RampStartHeight = 2;
    float RampTime = 1;
    bool SpawnBullets = false;  // that become enemies where they land
    float MinSpawnRadius = 0;
    float MaxSpawnRadius = 0;
    float MaxConcurrentAdds = 0;

    ::Gun* Gun() const { return m_gun; }
    bool IsReady() const;
    int CurrentAdds() const;
    ::BulletScriptSource* BulletScriptSource();
    void StartFiring();
    void SingleFire(std::optional<float> angleOffset = {});
    void CeaseAttack();
    void ShootBulletScript(const BulletScriptSelector& bulletScript);

    void WhenStarted() override;
    void EachFrame() override;
    void EachFrameLate() override;

private:
    Ref<::Gun> m_gun;
};
