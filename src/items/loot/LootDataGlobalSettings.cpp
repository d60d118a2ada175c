/*
 * Tells how strongly owned guns of a class hold back others: by the override for that class if
 * there is one, otherwise by the common modifier.
 */
#include "items/loot/LootDataGlobalSettings.h"

#include "run/OrvikResources.h"

RECORD(GunClassModifierOverride, classToModify, modifier);
CLASS(LootDataGlobalSettings, Asset, GunClassModifier, GunClassOverrides);

LootDataGlobalSettings* LootDataGlobalSettings::Instance() {
    if (!s_instance) s_instance = OrvikResources::Load<LootDataGlobalSettings>("GlobalLootSettings");
    return s_instance;
}

float LootDataGlobalSettings::GetModifierForClass(GunClass targetClass) const {
    // If a class is listed twice, the first entry wins.
    auto found = std::ranges::find(GunClassOverrides, targetClass, &GunClassModifierOverride::classToModify);
    return found != GunClassOverrides.end() ? found->modifier : GunClassModifier;
}
