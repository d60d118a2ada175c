#pragma once
#include "core/OrvikBehaviour.h"
#include "engine/core/Dictionary.h"
#include "world/effects/VFXPool.h"

class GoopDefinition;
class PlayerController;

// A column of light that follows the player's aim and burns what stands below, as long as its projectile exists.
class HammerOfDawnController : public OrvikBehaviour {
public:
    std::vector<Ref<spkBaseSprite>> BeamSections;
    Ref<spkBaseSprite> BurstSprite;
    std::string SectionStartAnimation;
    std::string SectionAnimation;
    std::string SectionEndAnimation;
    std::string CapAnimation;
    std::string CapEndAnimation;
    float TrackingSpeed = 5;
    float InitialDamage = 50;
    float DamagePerSecond = 20;
    float OverlapRadius = 2.5f;  // of the circle on which several hammers share the aim
    float DamageRadius = 2.5f;
    float RotationSpeed = 60;
    Ref<GoopDefinition> FireGoop;
    float FireGoopRadius = 1.5f;

    float InputScale = 1;  // the size of the owner's bullets
    float ModifiedDamageRadius() const { return DamageRadius * InputScale; }

    // A projectile has one hammer; the new one takes the place of the old.
    void AssignOwner(PlayerController* p, Projectile* beam);
    static bool HasExtantHammer(Projectile* p);
    static void ClearPerLevelData() { m_projectileHammerMap.Clear(); }

    void WhenStarted() override;
    void EachFrame() override;
    void EachFrameLate() override;
    void WhenDestroyed() override;

private:
    void TakeLooks(const Projectile* beam);
    void Track();
    Vector2 ChaseTarget() const;
    void Burn(Vector2 position);
    void ApplyBeamTickToEnemiesInRadius(Vector2 position);
    void EmitEmbers();
    void Dispose();
    void Forget();

    static inline Dictionary<Ref<Projectile>, Ref<HammerOfDawnController>> m_projectileHammerMap;
    static inline std::vector<Ref<HammerOfDawnController>> m_extantHammers;  // in the order of their coming

    Ref<PlayerController> m_owner;
    Ref<Projectile> m_projectile;
    float m_currentTrackingSpeed = 0;
    float m_lifeElapsed = 0;
    Vector2 m_currentAimPoint;
    float m_particleCounter = 0;
    bool m_hasDisposed = false;
};
