/*
 * Keeps a list of projectiles and destroys many of them at once. Adding and removing change the
 * list first and raise their event after it, so that listeners find it up to date. The bulk
 * methods differ only in the test they give to DestroyProjectiles(), which lets those that pass it
 * die in the air.
 */
#include "core/StaticReferenceManager.h"

#include "actors/AIActor.h"
#include "combat/Projectile.h"
#include "player/PlayerController.h"

void StaticReferenceManager::AddProjectile(Projectile* projectile) {
    // Not checked for duplicates: one added twice is listed twice, and a removal takes off only
    // the first.
    m_allProjectiles.push_back(projectile);
    ProjectileAdded(projectile);
}

void StaticReferenceManager::RemoveProjectile(Projectile* projectile) {
    auto found = std::ranges::find(m_allProjectiles, projectile, &Ref<Projectile>::Identity);
    if (found != m_allProjectiles.end()) m_allProjectiles.erase(found);
    // Raised even when the projectile wasn't on the list.
    ProjectileRemoved(projectile);
}

// Those who die take themselves off the list, so that a copy is walked.
template <class Test>
static void DestroyProjectiles(const std::vector<Ref<Projectile>>& listed, Test isMeant) {
    std::vector<Ref<Projectile>> projectiles = listed;
    for (const Ref<Projectile>& projectile : projectiles)
        if (projectile && isMeant(*projectile)) projectile->DieInAir(false, false, true, false);
}

void StaticReferenceManager::DestroyAllProjectiles() {
    DestroyProjectiles(m_allProjectiles, [](const Projectile&) { return true; });
}

void StaticReferenceManager::DestroyAllEnemyProjectiles() {
    DestroyProjectiles(m_allProjectiles, [](const Projectile& projectile) {
        // Comes first, so that a player's own projectile stays even if it collides with players.
        // After that an enemy's goes even if it doesn't.
        if (Is<PlayerController>(projectile.Owner())) return false;
        return projectile.collidesWithPlayer || Is<AIActor>(projectile.Owner());
    });
}

void StaticReferenceManager::ClearStaticPerLevelData() { NotBuiltYet(); }
void StaticReferenceManager::ForceClearAllStaticMemory() { NotBuiltYet(); }
