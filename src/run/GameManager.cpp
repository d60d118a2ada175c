#include "run/GameManager.h"

#include "dungeon/Dungeon.h"
#include "engine/scene/Scene.h"

CLASS(GameManager, OrvikBehaviour);

::Dungeon* GameManager::Dungeon() {
    if (!m_dungeon) m_dungeon = FindFirst<::Dungeon>();
    return m_dungeon;
}
::RewardManager* GameManager::RewardManager() const { return NotBuiltYet(); }
void GameManager::BroadcastRoomTalkDoerFsmEvent(const std::string& eventName) { NotBuiltYet(); }
void GameManager::ChangerPlayerToRodIza(PlayerController* player) { NotBuiltYet(); }
