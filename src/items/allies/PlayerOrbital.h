#pragma once
#include "items/allies/IPlayerOrbital.h"
#include "items/allies/OrbitalAlly.h"

class ExplosionData;
class PlayerOrbitalItem;
struct CollisionData;

ENUM(PlayerOrbitalSpecialOrbitalIdentifier, NONE = 0, BABY_VIVODI = 1);
ENUM(PlayerOrbitalOrbitalMotionStyle, ORBIT_PLAYER_ALWAYS = 0, ORBIT_TARGET = 1);

// Circles a player, stops bullets with its body, and shoots if it can.
class PlayerOrbital : public OrbitalAlly, public IPlayerOrbital {
public:
    using SpecialOrbitalIdentifier = PlayerOrbitalSpecialOrbitalIdentifier;
    using OrbitalMotionStyle = PlayerOrbitalOrbitalMotionStyle;

    SpecialOrbitalIdentifier SpecialID{};
    OrbitalMotionStyle motionStyle{};
    int numToShoot = 1;
    float orbitRadius = 3;
    float orbitDegreesPerSecond = 90;
    bool shouldRotate = true;
    float perfectOrbitalFactor = 0;  // how much of its lag behind the player it makes up for at once, 0 to 1
    bool DamagesEnemiesOnShot = false;
    float DamageToEnemiesOnShot = 10;
    float DamageToEnemiesOnShotCooldown = 3;
    bool TriggersMachoBraceOnShot = false;
    bool PreventOutline = false;
    bool ExplodesOnTriggerCollision = false;
    Ref<ExplosionData> TriggerExplosionData;
    float SinWavelength = 3;
    float SinAmplitude = 1;

    // Where an orbital belongs that isn't in the owner's list yet, and how many are there.
    static int CalculateTargetTier(PlayerController* owner, IPlayerOrbital* orbital);
    static int GetNumberOfOrbitalsInTier(PlayerController* owner, int tier);
    // Takes its place in the owner's list, and gives it up so that the others of its tier close ranks.
    static void JoinOrbitals(PlayerController* owner, IPlayerOrbital* orbital);
    static void LeaveOrbitals(PlayerController* owner, IPlayerOrbital* orbital);

    Ref<PlayerOrbitalItem> SourceItem;
    void Initialize(PlayerController* owner);
    // The owner was moved by so much, and the orbital with it.
    void ReinitializeWithDelta(Vector2 delta);
    // The baby dragon turns against its player.
    void DecoupleBabyVivodi();

    void Reinitialize() override;
    Transform* GetTransform() override { return transform(); }
    void ToggleRenderer(bool visible) override;
    int GetOrbitalTier() const override { return m_orbitalTier; }
    void SetOrbitalTier(int tier) override { m_orbitalTier = tier; }
    int GetOrbitalTierIndex() const override { return m_orbitalTierIndex; }
    void SetOrbitalTierIndex(int tierIndex) override { m_orbitalTierIndex = tierIndex; }
    float GetOrbitalRadius() const override { return orbitRadius; }
    float GetOrbitalRotationalSpeed() const override { return orbitDegreesPerSecond; }

    void EachFrame() override;
    void WhenDestroyed() override;

private:
    static constexpr float kTimeBetweenExplosions = 5;

    void HandleMotion();
    void HandleCombat();
    void FireVolley();
    const Projectile& GetProjectile() const;
    int GetNumberToFire() const;

    void HandleRigidbodyCollision(CollisionData* collision);
    void HurtRoom();
    void HandleTriggerCollisionExplosion(SpeculativeRigidbody* other, SpeculativeRigidbody* source, CollisionData*);
    void Disappear();
    void Reappear();
    static Routine FlashSprite(Ref<spkBaseSprite> targetSprite, float flashTime);

    int m_orbitalTier = 0;
    int m_orbitalTierIndex = 0;
    Vector2 m_ownerCenterAverage;  // follows smoothly what it circles
    float m_damageOnShotCooldown = 0;
    float m_lastExplosionTime = 0;
};
