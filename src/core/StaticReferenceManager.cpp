#include "core/StaticReferenceManager.h"

#include "combat/Projectile.h"

void StaticReferenceManager::AddProjectile(Projectile* projectile) {
    m_allProjectiles.push_back(projectile);
    ProjectileAdded(projectile);
}

void StaticReferenceManager::RemoveProjectile(Projectile* projectile) {
    auto found = std::ranges::find(m_allProjectiles, projectile, &Ref<Projectile>::Identity);
    if (found != m_allProjectiles.end()) m_allProjectiles.erase(found);
    ProjectileRemoved(projectile);
}

void StaticReferenceManager::DestroyAllProjectiles() { NotBuiltYet(); }
void StaticReferenceManager::DestroyAllEnemyProjectiles() { NotBuiltYet(); }
void StaticReferenceManager::ClearStaticPerLevelData() { NotBuiltYet(); }
void StaticReferenceManager::ForceClearAllStaticMemory() { NotBuiltYet(); }
