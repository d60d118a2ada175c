#pragma once
#include "engine/Core.h"

class Projectile;
enum class CustomSynergyType : int;

// How a synergy changes what circles or follows a player.
struct PlayerOrbitalSynergyData {
    CustomSynergyType SynergyToCheck{};
    bool EngagesFiring = false;  // of followers
    float ShootCooldownMultiplier = 0;
    int AdditionalShots = 0;
    Ref<Projectile> OverrideProjectile;
    bool HasOverrideAnimations = false;
    std::string OverrideIdleAnimation;
};
