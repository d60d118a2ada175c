#include "dungeon/Dungeon.h"
#include "dungeon/GlobalDungeonData.h"
#include "engine/math/Mathf.h"
#include "run/GameStatsManager.h"
#include "run/TrackedStats.h"

void Dungeon::GeneratePlayerIfNecessary(MidGameSaveData* midgameSave) { NotBuiltYet(); }
void Dungeon::PlacePlayerInRoom(spkTileMap* map, RoomHandler* startRoom) { NotBuiltYet(); }
void Dungeon::FloorReached() { NotBuiltYet(); }
void Dungeon::FloorCleared() { NotBuiltYet(); }
void Dungeon::InformRoomCleared(bool rewardDropped, bool rewardIsChest) { NotBuiltYet(); }
void Dungeon::NotifyAllRoomsVisited() { NotBuiltYet(); }
void Dungeon::DarkSoulsReset(PlayerController* targetPlayer, bool dropItems, int cursedHealthMaximum) { NotBuiltYet(); }
void Dungeon::SpawnCurseReaper() { NotBuiltYet(); }

float Dungeon::GetNewPlayerSpeedMultiplier() {
    if (tileIndices.tilesetId != GlobalDungeonDataValidTilesets::CASTLEVREL || !GameStatsManager::HasInstance())
        return 1;
    if (m_newPlayerMultiplier <= 0) {
        float attempts = GameStatsManager::Instance()->GetPlayerStatValue(TrackedStats::NUMBER_ATTEMPTS);
        m_newPlayerMultiplier = 1 - Mathf::Clamp01(0.2f - 0.025f * (attempts - 1));
    }
    return m_newPlayerMultiplier;
}

float Dungeon::TargetAmbientIntensity() const { return NotBuiltYet(); }
Routine Dungeon::HandleAmbientPitVFX() { return NotBuiltYet(); }
Routine Dungeon::HandleAmbientChannelVFX() { return NotBuiltYet(); }
