#pragma once
#include "engine/Core.h"

// Something that circles a player. Those of one speed and distance share a tier, in which each has its place.
struct IPlayerOrbital {
    virtual ~IPlayerOrbital() = default;
    // It was moved from outside.
    virtual void Reinitialize() = 0;
    virtual Transform* GetTransform() = 0;
    virtual void ToggleRenderer(bool visible) = 0;
    virtual int GetOrbitalTier() const = 0;
    virtual void SetOrbitalTier(int tier) = 0;
    virtual int GetOrbitalTierIndex() const = 0;
    virtual void SetOrbitalTierIndex(int tierIndex) = 0;
    virtual float GetOrbitalRadius() const = 0;
    virtual float GetOrbitalRotationalSpeed() const = 0;  // degrees a second
};
