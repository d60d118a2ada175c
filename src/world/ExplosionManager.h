#pragma once
#include "core/OrvikBehaviour.h"

// The floor's explosions, which wait for each other.
class ExplosionManager : public OrvikBehaviour {
public:
    // Made at the first use.
    static ExplosionManager* Instance();
    static void ClearPerLevelData() { m_instance = nullptr; }

private:
    static inline Ref<ExplosionManager> m_instance;
};
