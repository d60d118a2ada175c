#include "run/MidGameSaveData.h"

#include "actors/HealthHaver.h"
#include "app/CommonUtil.h"
#include "dungeon/GlobalDungeonDataValidTilesets.h"
#include "dungeon/rooms/RoomHandler.h"
#include "engine/core/BoolListField.h"
#include "engine/input/InputDevice.h"
#include "input/OrvikInput.h"
#include "items/FlagItems.h"
#include "items/shops/BaseShopController.h"
#include "player/PlayerController.h"
#include "run/GameLevelDefinition.h"
#include "run/GameManager.h"
#include "run/GameStats.h"
#include "run/GameStatsManager.h"
#include "run/MidGameFloorData.h"
#include "run/MidGamePlayerData.h"
#include "run/OrvikResources.h"
#include "run/RunData.h"
#include "run/RunKeeper.h"
#include "ui/CharacterSelectController.h"

using Tileset = GlobalDungeonDataValidTilesets;

CLASS(MidGameSaveData, Object, levelSaved, savedGameType, savedGameMode, LastShortcutFloorLoaded, playerOneData,
      playerTwoData, PriorSessionStats, StaticShopData, RunData, midGameSaveGuid, invalidated, randomSeed,
      curLayerRoomVisited, curLayerRoomNotNeedChest, isOpenRainBox, isOpenBeeBeeBox, layerLevel, isRodIzaLordRevive,
      isCoopPast, floor, layout, hasGivenRoomChest);

// --- Saving ---

// The floor's place in the run's list; bosses in a row may have several definitions for one scene.
static int FindLayerLevel(GameManager& manager) {
    Ref<GameLevelDefinition> level = manager.GetLastLoadedLevelDefinition(true);
    if (!level) return -1;
    bool isBossRush = CommonUtil::IsBossRushMode(manager.CurrentGameMode());
    auto found = std::ranges::find_if(manager.dungeonFloors, [&](const Ref<GameLevelDefinition>& floor) {
        return isBossRush ? floor->dungeonSceneName == level->dungeonSceneName : floor == level;
    });
    return found == manager.dungeonFloors.end() ? -1 : static_cast<int>(found - manager.dungeonFloors.begin());
}

MidGameSaveData::MidGameSaveData(PlayerController* p1, PlayerController* p2, Tileset targetLevel, std::string guid) {
    TakeRun(p1, p2, targetLevel, std::move(guid));
    randomSeed = GameManager::Instance()->CurrentRunSeed();
    layerLevel = FindLayerLevel(*GameManager::Instance());
    layout = IsOfThisFloor() ? LayoutProgress::OfThisFloor() : LayoutProgress::OfNextFloor();
    if (RunKeeper* keeper = IsOfThisFloor() ? RunKeeper::OfFloor() : nullptr) floor = keeper->LookAtFloor();
}

bool MidGameSaveData::IsOfThisFloor() const {
    return GameManager::IsZoruvezadePast || levelSaved == GameManager::Instance()->GetTileSetId();
}

Ref<MidGameSaveData> MidGameSaveData::NewMidGameSaveData_Net(PlayerController* p1, PlayerController* p2,
                                                             Tileset targetLevel, std::string guid) {
    Ref<MidGameSaveData> save = New<MidGameSaveData>();
    save->TakeRun(p1, p2, targetLevel, std::move(guid));
    Log::Message("保存联机战斗存档");
    return save;
}

void MidGameSaveData::TakeRun(PlayerController* p1, PlayerController* p2, Tileset targetLevel, std::string guid) {
    GameManager* manager = GameManager::Instance();
    midGameSaveGuid = std::move(guid);
    levelSaved = targetLevel;
    savedGameMode = manager->CurrentGameMode();
    if (savedGameMode == GameManagerGameMode::SHORTCUT) LastShortcutFloorLoaded = manager->LastShortcutFloorLoaded;
    savedGameType = p2 ? GameManagerGameType::COOP_2_PLAYER : GameManagerGameType::SINGLE_PLAYER;
    playerOneData = New<MidGamePlayerData>(p1);
    playerOneData->CurrentCurrency += GameManager::saveCointHacker;
    if (p2) playerTwoData = New<MidGamePlayerData>(p2);
    PriorSessionStats = GameStatsManager::Instance()->MoveSessionStatsToSavedSessionStats();
    StaticShopData = BaseShopController::GetStaticShopDataForMidGameSave();
    RunData = manager->RunData;
    curLayerRoomVisited = manager->GetCurrentLayerRoomPassedList();
    curLayerRoomNotNeedChest = manager->GetCurrentLayerRoomHaveInteractionObj();
    // The next floor has a rainbow chest of its own.
    isOpenRainBox = manager->isOpenRainBox && IsOfThisFloor();
    isOpenBeeBeeBox = manager->isOpenBeeBeeBox;
    hasGivenRoomChest = RoomHandler::HasGivenRoomChestRewardThisRun;
    isRodIzaLordRevive = PlayerController::s_isRodIzaLordRevive;
    isCoopPast = manager->IsCoopPast;
}

// --- Going on ---

bool MidGameSaveData::IsAtFinalLevel() const { return levelSaved == Tileset::FINALVREL; }

static PlayableCharacters CharacterOf(const MidGamePlayerData* data) {
    return data ? data->CharacterIdentity : PlayableCharacters::Pilot;
}

bool MidGameSaveData::IsInShips() const {
    return IsAtFinalLevel() && !isCoopPast && CharacterOf(playerOneData) == PlayableCharacters::Pilot;
}

GameObject* MidGameSaveData::GetPlayerOnePrefab() const {
    return OrvikResources::Load(
        IsInShips() ? "PlayerRogueShip"
                    : CharacterSelectController::GetCharacterPathFromIdentity(CharacterOf(playerOneData)));
}

GameObject* MidGameSaveData::GetPlayerTwoPrefab() const {
    return OrvikResources::Load(
        IsInShips() ? "PlayerCoopShip"
                    : CharacterSelectController::GetCharacterPathFromIdentity(CharacterOf(playerTwoData)));
}

bool MidGameSaveData::HasItsPlayers() const {
    bool isForTwo = savedGameType == GameManagerGameType::COOP_2_PLAYER;
    return playerOneData && GetPlayerOnePrefab() && (!isForTwo || (playerTwoData && GetPlayerTwoPrefab()));
}

void MidGameSaveData::LoadPreGenDataFromMidGameSave() {
    if (RunData) GameManager::Instance()->RunData = RunData;
}

void MidGameSaveData::LoadDataFromMidGameSave(PlayerController* playerOne, PlayerController* playerTwo) {
    if (StaticShopData) BaseShopController::LoadFromMidGameSave(StaticShopData);
    GameManager::Instance()->SetCurrentGameMode(savedGameMode);
    GameManager::Instance()->LastShortcutFloorLoaded = LastShortcutFloorLoaded;
    RestoreWhatHasHappened();
    GameStatsManager::Instance()->AssignMidGameSavedSessionStats(PriorSessionStats);
    for (PlayerController* player : {playerOne, playerTwo})
        if (player) PassiveItem::DecrementFlag(player, ClassInfoOf<SevenLeafCloverItem>);
    InitializePlayerData(playerOne, playerOneData, true);
    if (savedGameType == GameManagerGameType::COOP_2_PLAYER && playerTwo) {
        InitializePlayerData(playerTwo, playerTwoData, false);
        OrvikInput::ReassignAllControllers(ContinuePressedDevice);
    }
    ContinuePressedDevice = nullptr;
    if (RunKeeper* keeper = floor ? RunKeeper::OfFloor() : nullptr) keeper->GoOnWith(floor);
}

void MidGameSaveData::RestoreWhatHasHappened() const {
    PlayerController::s_isRodIzaLordRevive = isRodIzaLordRevive;
    RoomHandler::HasGivenRoomChestRewardThisRun = hasGivenRoomChest;
}

void MidGameSaveData::AddObjectsFormMidGameSave(PlayerController* player) {
    if (!player) return Log::Error("SXXX");
    auto isOfPlayer = [&](MidGamePlayerData* data) {
        return data && data->CharacterIdentity == player->characterIdentity;
    };
    MidGamePlayerData* data = isOfPlayer(playerOneData) ? playerOneData : playerTwoData;
    if (!isOfPlayer(data)) return;
    if (data->CostumeID != 0) player->SwapToAlternateCostume(data->CostumeID);
    InitializePlayerData(player, data, true);
    if (data->CurrentHealth > 0 || data->CurrentArmor > 0) return;
    player->healthHaver()->ForceSetCurrentHealth(0);
    player->DieOnMidgameLoad();
    player->IsGhost = true;
}
