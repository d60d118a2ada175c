/*
 * Chooses one of several composite effects for a spawn and hands the placement on to it. Reaching
 * kept objects or pruning them goes through every effect instead, because earlier spawns may have
 * used different ones.
 */
#include "world/effects/VFXPool.h"

#include "engine/math/Random.h"

RECORD(VFXPool, type, effects);

VFXComplex* VFXPool::GetEffect() {
    // Without this the cases below would index an empty vector or take a remainder by zero.
    if (effects.empty()) return nullptr;
    int count = static_cast<int>(effects.size());
    switch (type) {
        case VFXPoolType::None: return nullptr;
        case VFXPoolType::All:
        case VFXPoolType::Single: return &effects[0];
        case VFXPoolType::SequentialGroups: {
            VFXComplex* effect = &effects[m_iterator];
            // With 3 effects the turns go 0, 1, 2, 0.
            m_iterator = (m_iterator + 1) % count;
            return effect;
        }
        case VFXPoolType::RandomGroups: return &effects[Random::Range(0, count)];
    }
    Log::Warning("Unknown VFXPoolType {0}", ToText(type));
    return nullptr;
}

void VFXPool::Spawn(const Placement& placement) {
    if (VFXComplex* effect = GetEffect()) effect->Spawn(placement);
}

void VFXPool::ForEach(const std::function<void(GameObject*)>& action) {
    for (VFXComplex& effect : effects) effect.ForEach(action);
}

void VFXPool::RemoveDespawnedVfx() {
    for (VFXComplex& effect : effects) effect.RemoveDespawnedVfx();
}
