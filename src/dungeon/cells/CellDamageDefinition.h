#pragma once
#include "engine/Core.h"

enum class CoreDamageTypes : int;

// How a cell hurts what stands on it.
struct CellDamageDefinition {
    CoreDamageTypes damageTypes{};
    float damageToPlayersPerTick = 0;
    float damageToEnemiesPerTick = 0;
    float tickFrequency = 0;
    bool respectsFlying = false;
    bool isPoison = false;

    // Whether anything is set at all.
    bool HasChanges() const { return *this != CellDamageDefinition(); }
    bool operator==(const CellDamageDefinition&) const = default;
};
