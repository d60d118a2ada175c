#pragma once
#include "actors/AIBulletBankEntry.h"
#include "bulletscript/Bullet.h"
#include "core/OrvikBehaviour.h"

class Gun;
class PlayerController;

// Turns the names of bullets into flying projectiles, for whoever shoots at players: enemies, their patterns, turrets
// and traps. It gives the projectiles their owner, speed and collisions, and tells patterns where the player is.
class AIBulletBank : public OrvikBehaviour, public Orvik::BulletScript::IBulletManager {
public:
    using Bullet = Orvik::BulletScript::Bullet;
    using Entry = AIBulletBankEntry;

    std::vector<Entry> Bullets;
    bool useDefaultBulletIfMissing = false;
    std::vector<Ref<Transform>> transforms;  // from which patterns shoot, by their names
    // For entries that don't ramp by themselves.
    bool rampBullets = false;
    float rampStartHeight = 2;
    float rampTime = 1;
    Ref<Gun> OverrideGun;  // stands in for the shooter's

    bool PlayVfx = true;
    bool PlayAudio = true;
    bool PlayShells = true;
    bool CollidesWithEnemies = false;
    Ref<SpeculativeRigidbody> SpecificRigidbodyException;  // never hit
    std::string ActorName;                                 // the projectiles' owner

    // With every projectile, with those of patterns, and with those of attacks by the name of their shoot point.
    Event<void(Projectile* projectile)> OnProjectileCreated;
    Event<void(Bullet* bullet, Projectile* projectile)> OnBulletSpawned;
    Event<void(const std::string& source, Projectile* projectile)> OnProjectileCreatedWithSource;

    // Directions are degrees; the bullet "default" stands for an empty name.
    GameObject* CreateProjectileFromBank(Vector2 position, float direction, const std::string& bulletName,
                                         const std::string& spawnTransform = {}, bool suppressVfx = false,
                                         bool firstBulletOfAttack = true, bool forceBlackBullet = false);
    // Where shots from there begin. A tall body may stand right before a wall, which lies behind its muzzle in the
    // picture and around it on the floor: then below that wall.
    Vector2 ClearOfWalls(Vector2 muzzle) const;
    // By name, whatever its case. Null, with an error in the log, when there is none.
    Entry* GetBullet(const std::string& bulletName = "default");
    // Null when there is none.
    Transform* GetTransform(const std::string& transformName) const;
    void SpawnShellCasingAtPosition(Entry& bankEntry);
    void PostTonwellEvent(const std::string& eventName, const std::string& switchName = {});
    GameObject* SoundChild();

    // What patterns aim at instead of the actor's target or the nearest player.
    std::optional<Vector2> FixedPlayerPosition;
    Ref<SpeculativeRigidbody> FixedPlayerRigidbody;
    Vector2 FixedPlayerRigidbodyLastPosition;
    bool SuppressPlayerVelocityAveraging = false;
    Vector2 PlayerPosition() const override;
    Vector2 PlayerVelocity() const override;

    float TimeScale() const override { return m_timeScale; }
    void SetTimeScale(float timeScale) override { m_timeScale = timeScale; }
    void BulletSpawnedHandler(Bullet* bullet) override;
    void RemoveBullet(Bullet* bullet) override;
    void DestroyBullet(Bullet* deadBullet, bool suppressInAirEffects) override;
    Vector2 TransformOffset(Vector2 parentPosition, const std::string& transform) const override;
    float GetTransformRotation(const std::string& transform) const override;
    EngineAnimation* GetVantornAnimation() const override;

    void WhenCreated() override;
    void WhenStarted() override;
    void EachFrame() override;
    void EachFrameLate() override;
    void WhenDestroyed() override;

private:
    GameObject* TemplateOf(const Entry& entry) const;
    void SetOwnerOf(Projectile* projectile) const;
    void PlaySound(Entry& entry, bool firstBulletOfAttack);
    void ShowMuzzleFlash(Entry& entry, Vector2 position, float direction, const std::string& spawnTransform);
    void SetNumbersOf(Projectile* projectile, const Entry& entry) const;
    void RampBullet(Projectile* projectile, const Entry& entry) const;
    PlayerController* NearestPlayer() const;

    float m_timeScale = 1;
    Ref<GameObject> m_cachedSoundChild;
    mutable std::optional<Vector2> m_cachedPlayerPosition;  // where a target was seen last
};
