#pragma once
#include "actors/CoreDamageTypes.h"
#include "engine/core/Asset.h"
#include "world/effects/VFXPool.h"

// How damage of a type looks.
struct DamageTypeEffectDefinition {
    std::string name = "dongs";
    CoreDamageTypes damageType = CoreDamageTypes::None;
    VFXPool wallDecals;
};

// The marks that hits leave on a floor's walls, by damage type.
class DamageTypeEffectMatrix : public Asset {
public:
    std::vector<DamageTypeEffectDefinition> definitions;

    // The first one whose types are all among the given ones, or null.
    const DamageTypeEffectDefinition* GetDefinitionForType(CoreDamageTypes typeFlags) const;
};
