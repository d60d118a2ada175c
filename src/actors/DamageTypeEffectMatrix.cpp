/*
 * Searches the definitions in list order, so where several fit a hit the earliest wins; null means
 * that none does.
 */
#include "actors/DamageTypeEffectMatrix.h"

RECORD(DamageTypeEffectDefinition, name, damageType, wallDecals);
CLASS(DamageTypeEffectMatrix, Asset, definitions);

const DamageTypeEffectDefinition* DamageTypeEffectMatrix::GetDefinitionForType(CoreDamageTypes typeFlags) const {
    for (const DamageTypeEffectDefinition& definition : definitions)
        if (HasFlag(typeFlags, definition.damageType)) return &definition;
    return nullptr;
}
