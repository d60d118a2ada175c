/*
 * Gives access to the one TileVFXManager that sits on the dungeon object.
 */
#include "world/TileVFXManager.h"

#include "dungeon/Dungeon.h"
#include "run/GameManager.h"

CLASS(TileVFXManager, Component);

TileVFXManager* TileVFXManager::Instance() {
    if (!m_instance) {
        // Looks for an existing component before adding one, so the floor does not get a second.
        GameObject* floor = GameManager::Instance()->Dungeon()->gameObject();
        m_instance = floor->GetComponent<TileVFXManager>();
        if (!m_instance) m_instance = floor->AddComponent<TileVFXManager>();
    }
    return m_instance;
}
void TileVFXManager::RegisterCellVFX(IntVector2 cellPosition, TilesetIndexMetadata* metadata) { NotBuiltYet(); }
