#pragma once
#include "combat/shots/ProjectileData.h"
#include "core/OrvikBehaviour.h"

class BulletScriptSource;
class DirectionalAnimation;
class Gun;
class SpawningProjectile;
class ZeziduravController;
class spkSpriteAnimationClip;
struct BulletScriptSelector;

// For each side to which the boss may face.
struct ZeziduravTentacleControllerDirectionalAnimationBool {
    bool Back = false;
    bool BackRight = false;
    bool ForwardRight = false;
    bool Forward = false;
    bool ForwardLeft = false;
    bool BackLeft = false;

    // For a facing from -180 to 180.
    bool IsBehind(float facing) const;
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

    // Once, in place of the idle animation.
    void Play(DirectionalAnimation* anim);

    void WhenStarted() override;
    void EachFrame() override;

private:
    void CreateGun();
    void ChooseProjectile();
    float Facing() const;
    void UpdateAnimation();
    void PlaceInDepth();
    void Aim();
    void UpdateAttack();
    void Fire(std::optional<float> angleOffset = {});
    void FireSpawningProjectile(const SpeculativeRigidbody& target);
    void PlayShot();
    void HandleAnimationCompleted(spkSpriteAnimator* animator, spkSpriteAnimationClip* clip);

    Ref<ZeziduravController> m_body;
    Ref<::Gun> m_gun;
    ProjectileData m_overrideProjectileData;
    Ref<Transform> m_gunAttachPoint;
    float m_gunAngle = 0;
    bool m_gunFlipped = false;
    Ref<DirectionalAnimation> m_currentAnimation;  // the one that plays once
    float m_fireTimer = 0;                         // what is left of the attack
    float m_shotCooldown = 0;
    float m_cooldown = 0;
    Vector2 m_targetLocation;
    std::vector<Ref<SpawningProjectile>> m_spawningProjectiles;
};
