#include "actors/HealthHaver.h"
#include "core/OrvikRandom.h"
#include "dungeon/Dungeon.h"
#include "dungeon/rooms/RoomHandler.h"
#include "engine/content/Files.h"
#include "engine/input/InputDevice.h"
#include "engine/scene/Scene.h"
#include "engine/scene/WorldStatic.h"
#include "input/OrvikInput.h"
#include "items/pickups/CurrencyPickup.h"
#include "net/GameNetPortal.h"
#include "net/MidGameDataNbe.h"
#include "net/NetProcessMgr.h"
#include "player/PlayerController.h"
#include "run/BossRush.h"
#include "run/CommonUtil.h"
#include "run/FloorArrival.h"
#include "run/GameManager.h"
#include "run/GameStatsManager.h"
#include "run/MidGamePlayerData.h"
#include "run/MidGameSaveData.h"
#include "run/RunEvents.h"
#include "run/RunFloor.h"
#include "run/RunKeeper.h"
#include "run/SaveManager.h"
#include "run/SavedRun.h"
#include "run/StaticReferenceManager.h"
#include "world/debris/DebrisObject.h"
#include "world/pasts/TimeTubeCreditsController.h"

using Tileset = GlobalDungeonDataValidTilesets;

// --- Saving ---

// Some ways down save beforehand that the run goes on where they lead.
static bool s_isSavedAhead = false;
WORLD_STATIC(s_isSavedAhead);

void GameManager::SaveBeforeNewFloor(bool continueGame) {
    if (continueGame) return;
    Log::Message("重置彩虹宝箱");
    isOpenRainBox = false;
    // On the way to the hall it is over, though its heroes are still there in this frame.
    const bool leadsToHall = nextLevelIndex == 0;
    if (!std::exchange(s_isSavedAhead, false) && !leadsToHall) SaveMidGameData();
}

static bool s_isSmallStep = false;

void SavedRun::Renew() {
    s_isSmallStep = true;
    GameManager::Instance()->SaveMidGameData();
    s_isSmallStep = false;
}

void GameManager::SaveMidGameData() {
    Log::Message("调用保存战斗存档");
    auto isDead = [](const PlayerController* player) { return !player || player->healthHaver()->IsDead(); };
    if (PrimaryPlayer() && std::ranges::all_of(AllPlayers(), isDead)) {
        Log::Message("角色死亡，不保存数据");
        return;
    }
    if (IsGameOver || TimeTubeCreditsController::IsTimeTubing) {
        Log::Message("游戏通关，不保存数据");
        return;
    }
    if (!Dungeon()) return;
    // A run begins on its first floor: until then, and in a lesson, the one that was kept is still there.
    const bool isRun = Dungeon()->LevelOverrideType != LevelOverrideState::FOYER && !Dungeon()->SetTutorialFlag;
    if (!isRun && !GameNetPortal::IsMultiplayerMode()) return;
    // Whoever leaves in a fight begins it anew, with what he had before. It is saved when it is over. Online it goes on
    // without him.
    const RunKeeper* keeper = GameNetPortal::IsMultiplayerMode() ? nullptr : RunKeeper::OfFloor();
    if (keeper && keeper->IsInFight()) return;
    Log::Message("保存战斗存档");
    // There is no other way back into the past of the wanderer, who lives through it in the common last floor.
    DoMidgameSave(IsZoruvezadePast ? Tileset::FINALVREL : GetTileSetId());
    s_isSavedAhead = false;
}

bool SavedRun::IsOfThisFloor() {
    return !s_isSavedAhead && GameStatsManager::HasInstance() && !GameStatsManager::Instance()->midGameSaveGuid.empty();
}

// Draws from no sequence of the run.
static std::string NewSaveGuid() {
    std::string guid = "xxxxxxxx-xxxx-xxxx-xxxx-xxxxxxxxxxxx";
    for (char& character : guid)
        if (character == 'x') character = "0123456789abcdef"[OrvikRandom::GetTempRandomValue(0, 16)];
    return guid;
}

int SavedRun::CoinsOnFloor() {
    int value = 0;
    const RunKeeper* keeper = RunKeeper::OfFloor();
    for (const Ref<DebrisObject>& debris : StaticReferenceManager::AllDebris) {
        if (!debris || !debris->gameObject()->IsActive() || (keeper && keeper->IsOfFloor(debris))) continue;
        const auto* coin = debris->GetComponent<CurrencyPickup>();
        if (coin && !coin->IsMetaCurrency && !coin->HasBeenPickedUp()) value += coin->currencyValue;
    }
    return value;
}

void GameManager::DoMidgameSave(Tileset tileset) {
    PlayerController* player = Instance()->PrimaryPlayer();
    if (!player || !GameStatsManager::HasInstance()) return;
    if (FloorArrival::IsOfSession() && !GameNetPortal::IsMultiplayerMode()) return;  // he is being led away
    s_isSavedAhead = true;
    std::string guid = NewSaveGuid();
    if (!GameNetPortal::IsMultiplayerMode() || GameNetPortal::IsHostClient()) {
        // The floor will be made anew, without what has dropped since: such coins are saved as if the player had them.
        saveCointHacker = SavedRun::CoinsOnFloor();
        WriteMidgameSave(tileset, guid);
        saveCointHacker = 0;
    }
    GameStatsManager::Instance()->midGameSaveGuid = guid;
    GameStatsManager::Save();
}

static bool WriteOwnRun(PlayerController* second, Tileset tileset, const std::string& guid) {
    Log::Message("保存单机战斗存档");
    const auto save = New<MidGameSaveData>(GameManager::Instance()->PrimaryPlayer(), second, tileset, guid);
    return SaveManager::Save(*save, SaveManager::MidGameSave, GameStatsManager::Instance()->PlaytimeMin());
}

void GameManager::WriteMidgameSave(Tileset tileset, const std::string& guid) {
    if (GameNetPortal::IsMultiplayerMode()) {
        NetProcessMgr* net = GameNetPortal::Instance()->NetProcessMgr;
        net->SaveMulitplayerMidGameData(tileset, guid);
        net->SendMidGameDataToOther();
        return;
    }
    if (WriteOwnRun(Instance()->SecondaryPlayer(), tileset, guid) && !s_isSmallStep) RunEvents::Saved();
}

bool SavedRun::TakeFromSession(const RunFloor& next) { return WriteOwnRun(nullptr, next.tileset, NewSaveGuid()); }

Routine GameManager::DelaySaveMidGameData() {
    co_await Seconds(1);
    if (GameNetPortal::IsMultiplayerMode())
        MidGameDataNbe::RequestSave();
    else
        SaveMidGameData();
}

bool GameManager::ShouldDeleteSaveOnExit() const {
    return !m_isFoyer && !SaveManager::PreventMidgameSaveDeletionOnExit && !BackgroundGenerationActive &&
           !::Dungeon::IsGenerating;
}

// What is played with somebody else is saved by the host: the run on this device is another one, and stays.
void GameManager::DeleteMidGameData() {
    if (FloorArrival::IsOfSession()) return GameStatsManager::Instance()->midGameSaveGuid.clear();
    Log::Message("删除战斗存档");
    RunEvents::Deleted();
    SaveManager::DeleteCurrentSlotMidGameSave();
}

// --- Going on ---

bool GameManager::HasValidMidGameSave() {
    Ref<MidGameSaveData> save;
    return VerifyAndLoadMidgameSave(save);
}

bool GameManager::VerifyAndLoadMidgameSave(Ref<MidGameSaveData>& midgameSave, bool) {
    if (GameNetPortal::IsMultiplayerMode() && GameNetPortal::IsViceClient()) {
        midgameSave = GameNetPortal::Instance()->NetProcessMgr->GetMidGameSaveData();
        Log::Message("网络存档:{0}", midgameSave ? "true" : "false");
        return static_cast<bool>(midgameSave);
    }
    SaveManager::Load(SaveManager::MidGameSave, midgameSave);
    if (midgameSave && !midgameSave->HasItsPlayers()) {
        Log::Warning("The saved run lacks a player and can't go on");
        midgameSave = nullptr;
    }
    return static_cast<bool>(midgameSave);
}

static void MakeSavedPlayer(GameObject* prefab, int index, const MidGamePlayerData& data) {
    GameObject* object = GameObject::Instantiate(prefab, Vector3());
    GameManager::SetPlayerPrefabForNewGame(nullptr);
    object->SetActive(true);
    auto* player = object->GetComponent<PlayerController>();
    player->PlayerIDX = index;
    if (data.CostumeID != 0) player->SwapToAlternateCostume(data.CostumeID);
    GameManager::Instance()->RefreshAllPlayers();
}

// Once they have what everybody begins with.
static FreeRoutine LoadPlayersOnArrival(Ref<MidGameSaveData> save) {
    co_await NextFrame();
    save->LoadOnArrival(GameManager::Instance()->PrimaryPlayer(), GameManager::Instance()->SecondaryPlayer());
}

void GameManager::GeneratePlayersFromMidGameSave(MidGameSaveData* loadedSave) {
    // Of two on one device, whoever chose to go on is the first; what he holds is forgotten with the game's type.
    if (const OrvikInput* input = OrvikInput::PlayerlessInstance())
        MidGameSaveData::ContinuePressedDevice = input->LastUsedPad();
    SetPlayerPrefabForNewGame(loadedSave->GetPlayerOnePrefab());
    m_currentGameType = loadedSave->savedGameType;
    MakeSavedPlayer(m_playerPrefabForNewGame, 0, *loadedSave->playerOneData);
    if (IsLocalCoop()) {
        SetCoopPlayerPrefabForNewGame(loadedSave->GetPlayerTwoPrefab());
        MakeSavedPlayer(loadedSave->GetPlayerTwoPrefab(), 1, *loadedSave->playerTwoData);
    }
    StartRoutine(LoadPlayersOnArrival(loadedSave));
}

// What isn't in the run's order; null for the others.
static const RunFloor* FindSavedCustomLevel(const MidGameSaveData& save, const PlayerController* player) {
    if (save.isCoopPast) return RunFloor::FindPast(PlayableCharacters::CoopCultist);
    if (save.levelSaved == Tileset::FINALVREL) return player ? RunFloor::FindPast(player->characterIdentity) : nullptr;
    const RunFloor& floor = RunFloor::Of(save.levelSaved);
    return floor.IsSideFloor() ? &floor : nullptr;
}

void GameManager::DelayedLoadMidgameSave(float delay, MidGameSaveData* saveToContinue) {
    Tileset tileset = saveToContinue->levelSaved;
    FloorArrival::ResumeFrom(*saveToContinue);
    Log::Message("[单机继续]gameMode={0},levelSaved={1},是否打开过彩虹宝箱={2}", ToText(saveToContinue->savedGameMode),
                 ToText(tileset), saveToContinue->isOpenRainBox);
    if (CommonUtil::IsBossRushMode(m_currentGameMode)) {
        const bool isSuper = m_currentGameMode == GameMode::SUPERBOSSRUSH;
        DelayedLoadBossrushFloor(delay, BossRush::NumberOf(isSuper, RunFloor::Of(tileset)), true);
        return;
    }
    if (const RunFloor* customLevel = FindSavedCustomLevel(*saveToContinue, PrimaryPlayer())) {
        IsCoopPast = saveToContinue->isCoopPast;
        // His story ends on a floor that all others pass through.
        if (tileset == Tileset::FINALVREL && customLevel->tileset != Tileset::FINALVREL) IsZoruvezadePast = true;
        DelayedLoadCustomLevel(delay, customLevel->dungeonSceneName, true);
    } else if (tileset != Tileset::FINALVREL) {
        DelayedLoadNextLevel(0.25f, true);
    }
}
