#pragma once
#include "core/OrvikBehaviour.h"
#include "items/IPlayerOrbital.h"
#include "items/PlayerOrbitalSynergyData.h"

class ExplosionData;
class PlayerController;
class PlayerOrbitalItem;

ENUM(PlayerOrbitalSpecialOrbitalIdentifier, NONE = 0, BABY_VIVODI = 1);
ENUM(PlayerOrbitalOrbitalMotionStyle, ORBIT_PLAYER_ALWAYS = 0, ORBIT_TARGET = 1);

// Circles a player, stops bullets with its body, and shoots if it can. Angles are degrees, times seconds.
class PlayerOrbital : public OrvikBehaviour, public IPlayerOrbital {
public:
    using SpecialOrbitalIdentifier = PlayerOrbitalSpecialOrbitalIdentifier;
    using OrbitalMotionStyle = PlayerOrbitalOrbitalMotionStyle;

    SpecialOrbitalIdentifier SpecialID{};
    OrbitalMotionStyle motionStyle{};
    Ref<Projectile> shootProjectile;
    int numToShoot = 1;
    float shootCooldown = 1;
    float orbitRadius = 3;
    float orbitDegreesPerSecond = 90;
    bool shouldRotate = true;
    float perfectOrbitalFactor = 0;
    bool DamagesEnemiesOnShot = false;
    float DamageToEnemiesOnShot = 10;
    float DamageToEnemiesOnShotCooldown = 3;
    bool TriggersMachoBraceOnShot = false;
    bool PreventOutline = false;
    std::string IdleAnimation;
    std::vector<PlayerOrbitalSynergyData> synergies;
    bool ExplodesOnTriggerCollision = false;
    Ref<ExplosionData> TriggerExplosionData;
    float SinWavelength = 3;
    float SinAmplitude = 1;

    // Where an orbital belongs that isn't in the owner's list yet, and how many are there.
    static int CalculateTargetTier(PlayerController* owner, IPlayerOrbital* orbital);
    static int GetNumberOfOrbitalsInTier(PlayerController* owner, int tier);

    Ref<PlayerOrbitalItem> SourceItem;
    PlayerController* Owner() const { return m_owner; }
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

protected:
    Ref<PlayerController> m_owner;
    int m_orbitalTier = 0;
    int m_orbitalTierIndex = 0;
};
