#pragma once
#include "world/effects/VFXComplex.h"

ENUM(VFXPoolType, None = 0, All = 1, SequentialGroups = 2, RandomGroups = 3, Single = 4);

// The effects among which guns, enemies and props choose each time they show one. An empty pool shows nothing.
struct VFXPool : VFXSource {
    VFXPoolType type = VFXPoolType::None;
    std::vector<VFXComplex> effects;

    // The one whose turn it is, or null.
    VFXComplex* GetEffect();

    void Spawn(const Placement& placement) override;
    void ForEach(const std::function<void(GameObject*)>& action) override;
    void RemoveDespawnedVfx() override;

private:
    int m_iterator = 0;  // the next one of SequentialGroups
};
