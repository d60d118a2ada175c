#include "dungeon/Dungeon.h"

void Dungeon::GeneratePlayerIfNecessary(MidGameSaveData* midgameSave) { NotBuiltYet(); }
void Dungeon::PlacePlayerInRoom(spkTileMap* map, RoomHandler* startRoom) { NotBuiltYet(); }
void Dungeon::FloorReached() { NotBuiltYet(); }
void Dungeon::FloorCleared() { NotBuiltYet(); }
void Dungeon::InformRoomCleared(bool rewardDropped, bool rewardIsChest) { NotBuiltYet(); }
void Dungeon::NotifyAllRoomsVisited() { NotBuiltYet(); }
void Dungeon::DarkSoulsReset(PlayerController* targetPlayer, bool dropItems, int cursedHealthMaximum) { NotBuiltYet(); }
void Dungeon::SpawnCurseReaper() { NotBuiltYet(); }
float Dungeon::GetNewPlayerSpeedMultiplier() { return NotBuiltYet(); }
float Dungeon::TargetAmbientIntensity() const { return NotBuiltYet(); }
Routine Dungeon::HandleAmbientPitVFX() { return NotBuiltYet(); }
Routine Dungeon::HandleAmbientChannelVFX() { return NotBuiltYet(); }
