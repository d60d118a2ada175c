#pragma once
#include "combat/guns/GunClass.h"
#include "engine/core/Asset.h"

struct GunClassModifierOverride {
    GunClass classToModify = GunClass::NONE;
    float modifier = 0.2f;
};

// How much less likely a gun becomes with every other one of its class that the player has.
class LootDataGlobalSettings : public Asset {
public:
    float GunClassModifier = 0.2f;
    std::vector<GunClassModifierOverride> GunClassOverrides;

    // Loaded at the first use.
    static LootDataGlobalSettings* Instance();
    float GetModifierForClass(GunClass targetClass) const;

private:
    static inline Ref<LootDataGlobalSettings> s_instance;
};
