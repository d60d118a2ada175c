#pragma once
#include "core/OrvikBehaviour.h"
#include "items/PlayerOrbitalSynergyData.h"

class PlayerController;

// Trails behind a player, shoots, blanks bullets or looks into chests. Angles are degrees, times seconds.
class PlayerOrbitalFollower : public OrvikBehaviour {
public:
    Ref<Projectile> shootProjectile;
    float shootCooldown = 1;
    bool shouldRotate = false;
    float rotationOffset = 0;
    float maxRotationDegreesPerSecond = 360;
    bool BlanksOnProjectileRadius = false;
    float BlankRadius = 4;
    float BlankFrequency = 3;
    std::string BlankAnimationName;
    std::string BlankIdleName;
    std::string IdleAnimation;
    std::vector<PlayerOrbitalSynergyData> synergies;
    bool PredictsChests = false;
    Ref<GameObject> BlankVFXPrefab;

    // Where to be instead of behind the player.
    bool OverridePosition = false;
    Vector3 OverrideTargetPosition;

    void Initialize(PlayerController* owner);
    void ToggleRenderer(bool value);
    void DoMicroBlank();
};
