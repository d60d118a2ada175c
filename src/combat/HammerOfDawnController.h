#pragma once
#include "core/OrvikBehaviour.h"
#include "world/VFXPool.h"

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
    VFXPool InitialImpactVFX;
    float TrackingSpeed = 5;
    float InitialDamage = 50;
    float DamagePerSecond = 20;
    float OverlapRadius = 2.5f;  // of the circle on which several hammers share the aim
    float DamageRadius = 2.5f;
    float RotationSpeed = 60;
    Ref<GoopDefinition> FireGoop;
    float FireGoopRadius = 1.5f;

    // A projectile has one hammer; the new one takes the place of the old.
    void AssignOwner(PlayerController* p, Projectile* beam);
    static bool HasExtantHammer(Projectile* p);
    static void ClearPerLevelData();

    void WhenStarted() override;
    void EachFrame() override;
    void EachFrameLate() override;
};
