/*
 * Gives access to one shared manager and lists its settings for the RECORD and CLASS macros; the
 * Register methods defined here only call NotBuiltYet.
 */
#include "render/StickyFrictionManager.h"

#include "engine/scene/Scene.h"

RECORD(StickyFrictionManagerDamageFriction, enabled, minFriction, maxFriction, minDamage, maxDamage);
CLASS(StickyFrictionManager, TimeInvariantBehaviour, FrictionEnabled, enemyDamage, playerDamage, swordDamage,
      enemyDeathFriction, explosionFriction);

StickyFrictionManager* StickyFrictionManager::Instance() {
    static Ref<StickyFrictionManager> instance;
    // The reference is tested at each call: a manager that already exists is preferred, and only
    // without one is a new object created.
    if (!instance) instance = FindFirst<StickyFrictionManager>();
    if (!instance) instance = GameObject::Create("_Pemberly")->AddComponent<StickyFrictionManager>();
    return instance;
}

void StickyFrictionManager::RegisterDamageStickyFriction(float damage, const DamageFriction& friction) {
    NotBuiltYet();
}
void StickyFrictionManager::RegisterDeathStickyFriction() { NotBuiltYet(); }
void StickyFrictionManager::RegisterExplosionStickyFriction() { NotBuiltYet(); }
void StickyFrictionManager::RegisterCustomStickyFriction(float length, float magnitude, bool falloff,
                                                         bool ignoreFrictReduction) {
    NotBuiltYet();
}
