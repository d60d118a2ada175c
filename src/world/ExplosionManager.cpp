/*
 * Hands out one shared manager, made on demand and made anew after ClearPerLevelData has dropped
 * the old one.
 */
#include "world/ExplosionManager.h"

CLASS(ExplosionManager, OrvikBehaviour);

ExplosionManager* ExplosionManager::Instance() {
    if (!m_instance) m_instance = GameObject::Create("_ExplosionManager")->AddComponent<ExplosionManager>();
    return m_instance;
}
