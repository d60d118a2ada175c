#pragma once
#include "engine/Core.h"
#include "engine/core/Dictionary.h"

class ParticleSystem;

// The particle systems that trails, beams and lightning share, one for each template.
struct GlobalDispersalParticleManager {
    // Made at the first request.
    static ParticleSystem* GetSystemForPrefab(GameObject* prefab);
    static void Clear();

    // One particle, which drifts with the currents of the place; the more coherent, the more it goes its own way.
    static void Emit(ParticleSystem& system, Vector3 position, float minCoherency, float maxCoherency);

private:
    static inline Dictionary<Ref<GameObject>, Ref<ParticleSystem>> PrefabToSystemMap;
};
