#include "run/MidGameSaveData.h"

#include "engine/input/InputDevice.h"

#include "dungeon/GlobalDungeonDataValidTilesets.h"
#include "run/GameManagerGameMode.h"
#include "run/GameManagerGameType.h"
#include "run/GameStats.h"
#include "run/MidGamePlayerData.h"
#include "run/MidGameStaticShopData.h"
#include "run/RunData.h"

CLASS(MidGameSaveData, Object, levelSaved, savedGameType, savedGameMode, LastShortcutFloorLoaded, playerOneData,
      playerTwoData, PriorSessionStats, StaticShopData, RunData, midGameSaveGuid, invalidated, randomSeed,
      isOpenRainBox, isOpenBeeBeeBox, layerLevel, isRodIzaLordRevive);

MidGameSaveData::MidGameSaveData(PlayerController* p1, PlayerController* p2, GlobalDungeonDataValidTilesets targetLevel,
                                 std::string midGameSaveGuid) {
    NotBuiltYet();
}
Ref<MidGameSaveData> MidGameSaveData::NewMidGameSaveData_Net(PlayerController* p1, PlayerController* p2,
                                                             GlobalDungeonDataValidTilesets targetLevel,
                                                             std::string midGameSaveGuid) {
    return NotBuiltYet();
}
void MidGameSaveData::LoadPreGenDataFromMidGameSave() { NotBuiltYet(); }
void MidGameSaveData::LoadDataFromMidGameSave(PlayerController* playerOne, PlayerController* playerTwo) {
    NotBuiltYet();
}
GameObject* MidGameSaveData::GetPlayerOnePrefab() const { return NotBuiltYet(); }
void MidGameSaveData::InitializePlayerData(PlayerController* player, MidGamePlayerData* data, bool isPlayerOne) {
    NotBuiltYet();
}
void MidGameSaveData::AddObjectsFormMidGameSave(PlayerController* player) { NotBuiltYet(); }
