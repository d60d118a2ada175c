/*
 * Keeps one live particle system for each prefab and throws single drifting particles into it.
 * Callers fetch a system by its prefab, then pass it to Emit.
 */
#include "combat/shots/GlobalDispersalParticleManager.h"

#include "engine/gfx/ParticleSystem.h"
#include "engine/math/Mathf.h"
#include "engine/math/Noise.h"
#include "engine/math/Random.h"

ParticleSystem* GlobalDispersalParticleManager::GetSystemForPrefab(GameObject* prefab) {
    if (!prefab) return nullptr;
    // This is a reference into the map, so the assignment below also stores the new system for
    // later requests.
    Ref<ParticleSystem>& system = PrefabToSystemMap[prefab];
    if (!system) system = GameObject::Instantiate(prefab, Vector3())->GetComponent<ParticleSystem>();
    return system;
}

void GlobalDispersalParticleManager::Clear() { PrefabToSystemMap.Clear(); }

void GlobalDispersalParticleManager::Emit(ParticleSystem& system, Vector3 position, float minCoherency,
                                          float maxCoherency) {
    constexpr float kCurrentSize = 3;
    // Perlin noise gives places close together similar angles, so neighbouring particles stream
    // the same way.
    Vector3 current = Quaternion::AroundZ(Noise::Perlin(position.x / kCurrentSize, position.y / kCurrentSize) * 360) *
                      Vector3::Right();
    // At 0 the particle follows the current, at 1 a random vector.
    float blend = Mathf::Clamp01(Random::Range(minCoherency, maxCoherency));
    Particle particle = system.NewParticle();
    particle.position = position;
    particle.velocity = Vector3::Lerp(current, Random::InsideUnitSphere(), blend) * system.startSpeed.max;
    system.Emit(particle);
}
