#pragma once
#include "engine/Core.h"

class ParticleSystem;

// The particle systems that trails, beams and lightning share, one for each template.
struct GlobalDispersalParticleManager {
    static ParticleSystem* GetSystemForPrefab(GameObject* prefab);
    static void Clear();
};
