/*
 * Gives the static functions of GlobalDispersalParticleManager their bodies; neither needs an
 * instance.
 */
#include "combat/GlobalDispersalParticleManager.h"

ParticleSystem* GlobalDispersalParticleManager::GetSystemForPrefab(GameObject* prefab) { return NotBuiltYet(); }
void GlobalDispersalParticleManager::Clear() { NotBuiltYet(); }
