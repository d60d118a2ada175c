/*
 * Writes a whole run into one object and puts it back into the game. Both ways of saving go
 * through TakeRun, but only the constructor adds the seed and, if the run goes on at the floor
 * where it stands, the arrival and the floor. On the way back LoadOnArrival equips the players
 * before the floor is made, and LoadDataFromMidGameSave then brings them to the moment of saving
 * and restores the floor last. Whether floor is null tells a run that begins a new floor from one
 * saved in the middle.
 */
#include "run/MidGameSaveData.h"

#include "actors/HealthHaver.h"
#include "core/CommonTool.h"
#include "core/shown/HeroNotice.h"
#include "dungeon/GlobalDungeonDataValidTilesets.h"
#include "dungeon/flow/MetaInjectionData.h"
#include "engine/core/BoolListField.h"
#include "engine/input/InputDevice.h"
#include "input/KeptDevices.h"
#include "input/OrvikInput.h"
#include "items/PassiveItem.h"
#include "items/shops/BaseShopController.h"
#include "net/GameNetPortal.h"
#include "player/HeroPath.h"
#include "player/PlayerController.h"
#include "run/FloorArrival.h"
#include "run/GameManager.h"
#include "run/GameStats.h"
#include "run/GameStatsManager.h"
#include "run/KeysLesson.h"
#include "run/LostPad.h"
#include "run/MidGameFloorData.h"
#include "run/MidGamePlayerData.h"
#include "run/OrvikResources.h"
#include "run/RunData.h"
#include "run/RunKeeper.h"
#include "run/RunStatic.h"
#include "run/TombrelFlags.h"

using Tileset = GlobalDungeonDataValidTilesets;

CLASS(MidGameSaveData, Object, levelSaved, savedGameType, savedGameMode, LastShortcutFloorLoaded, playerOneData,
      playerTwoData, PriorSessionStats, StaticShopData, RunData, midGameSaveGuid, invalidated, randomSeed,
      curLayerRoomVisited, isOpenRainBox, isOpenBeeBeeBox, isRodIzaLordRevive, isCoopPast, statics, magnificence,
      arrival, floor, layout, plan);
RECORD(LayoutProgress, newFlags, masteryTokens, runsWithoutPrisoner, hadPrisoner);

// --- Saving ---

MidGameSaveData::MidGameSaveData(PlayerController* p1, PlayerController* p2, Tileset targetLevel, std::string guid) {
    TakeRun(p1, p2, targetLevel, std::move(guid));
    randomSeed = GameManager::Instance()->CurrentRunSeed();
    // TakeRun has to come before this, as IsOfThisFloor compares the levelSaved that it sets.
    // Without a keeper, arrival and floor both stay null, and loading treats the floor as a new
    // one.
    RunKeeper* keeper = IsOfThisFloor() ? RunKeeper::OfFloor() : nullptr;
    if (!keeper) return;
    arrival = FloorArrival::OfThisFloor();
    floor = keeper->TakeFloor();
}

bool MidGameSaveData::IsOfThisFloor() const {
    // In that past any target counts as this floor; otherwise the target must match the tileset
    // being played.
    return GameManager::IsZoruvezadePast || levelSaved == GameManager::Instance()->GetTileSetId();
}

Ref<MidGameSaveData> MidGameSaveData::NewMidGameSaveData_Net(PlayerController* p1, PlayerController* p2,
                                                             Tileset targetLevel, std::string guid) {
    // Calls TakeRun alone, so randomSeed stays 0, arrival and floor stay null, and FindArrival on
    // such a save gives null.
    Ref<MidGameSaveData> save = New<MidGameSaveData>();
    save->TakeRun(p1, p2, targetLevel, std::move(guid));
    Log::Message("保存联机战斗存档");
    return save;
}

void MidGameSaveData::TakeRun(PlayerController* p1, PlayerController* p2, Tileset targetLevel, std::string guid) {
    GameManager* manager = GameManager::Instance();
    midGameSaveGuid = std::move(guid);
    // Set before isOpenRainBox is worked out, since IsOfThisFloor reads it there.
    levelSaved = targetLevel;
    savedGameMode = manager->CurrentGameMode();
    if (savedGameMode == GameManagerGameMode::SHORTCUT) LastShortcutFloorLoaded = manager->LastShortcutFloorLoaded;
    // A null p2 is what makes a save one for a single player; p1 must be there.
    savedGameType = p2 ? GameManagerGameType::COOP_2_PLAYER : GameManagerGameType::SINGLE_PLAYER;
    playerOneData = New<MidGamePlayerData>(p1);
    // Added to the saved money only, not to the player's own: with 50 carried and 10 here, the
    // save holds 60.
    playerOneData->CurrentCurrency += GameManager::saveCointHacker;
    if (p2) playerTwoData = New<MidGamePlayerData>(p2);
    PriorSessionStats = GameStatsManager::Instance()->MoveSessionStatsToSavedSessionStats();
    StaticShopData = BaseShopController::GetStaticShopDataForMidGameSave();
    RunData = manager->RunData;
    curLayerRoomVisited = manager->GetCurrentLayerRoomPassedList();
    // The next floor has a rainbow chest of its own.
    isOpenRainBox = manager->isOpenRainBox && IsOfThisFloor();
    isOpenBeeBeeBox = manager->isOpenBeeBeeBox;
    statics = RunStatic::TakeAll();
    plan = RunPlan::Take();
    magnificence = FloorArrival::TakeMagnificence();
    isRodIzaLordRevive = PlayerController::s_isRodIzaLordRevive;
    isCoopPast = manager->IsCoopPast;
}

// --- Going on ---

bool MidGameSaveData::IsAtFinalLevel() const { return levelSaved == Tileset::FINALVREL; }

// Missing data counts as Pilot. HasItsPlayers tests the pointers themselves, so this default
// cannot make a save without players look whole.
static PlayableCharacters CharacterOf(const MidGamePlayerData* data) {
    return data ? data->CharacterIdentity : PlayableCharacters::Pilot;
}

// Apart from the shared past, the first player's character alone decides this, for both of them.
bool MidGameSaveData::TakesFinds() const {
    return IsAtFinalLevel() && (isCoopPast || CharacterOf(playerOneData) != PlayableCharacters::Zoruvezade);
}

// This governs both prefabs: with a Pilot first at the final level, the second player gets the
// co-op ship whatever his own character is.
bool MidGameSaveData::IsInShips() const {
    return IsAtFinalLevel() && !isCoopPast && CharacterOf(playerOneData) == PlayableCharacters::Pilot;
}

GameObject* MidGameSaveData::GetPlayerOnePrefab() const {
    return OrvikResources::Load(IsInShips() ? "PlayerRogueShip" : HeroPathOf(CharacterOf(playerOneData)));
}

GameObject* MidGameSaveData::GetPlayerTwoPrefab() const {
    return OrvikResources::Load(IsInShips() ? "PlayerCoopShip" : HeroPathOf(CharacterOf(playerTwoData)));
}

bool MidGameSaveData::HasItsPlayers() const {
    bool isForTwo = savedGameType == GameManagerGameType::COOP_2_PLAYER;
    // The second player is asked for only in a save for two. Each data pointer is tested before
    // its prefab is loaded, as an absent one would otherwise yield the Pilot's.
    return playerOneData && GetPlayerOnePrefab() && (!isForTwo || (playerTwoData && GetPlayerTwoPrefab()));
}

Ref<FloorArrival> MidGameSaveData::FindArrival() const {
    // A stored arrival is returned as it is, and with neither arrival nor floor the result is
    // null. Only a floor without an arrival goes on below, where one is rebuilt from the present
    // state by undoing what layout says has changed.
    if (arrival || !floor) return arrival;
    auto asNow = New<FloorArrival>();  // an older run
    // Cloned because its token count is changed next, which must not reach playerOneData. The
    // second player's data is shared, as nothing in it is altered here.
    asNow->playerOne = CommonTool::Clone(playerOneData.Get());
    // -1 means that the count was not recorded, so the present one stays; 0 is a real count and is
    // used.
    if (layout.masteryTokens >= 0) asNow->playerOne->MasteryTokensCollected = layout.masteryTokens;
    asNow->playerTwo = playerTwoData;
    asNow->run = RunData;
    asNow->shops = StaticShopData;
    asNow->statics["MetaInjectionData::CellGeneratedForCurrentBlueprint"] = layout.hadPrisoner;
    asNow->runsWithoutPrisoner = layout.runsWithoutPrisoner;
    asNow->flags = GameStatsManager::Instance()->FlagsSet();
    // Flags set now, less those won on this floor: with A, B and C set and C in newFlags, the
    // players arrived with A and B.
    for (TombrelFlags flag : layout.newFlags) asNow->flags.Remove(flag);
    return asNow;
}

bool MidGameSaveData::IsDead(const MidGamePlayerData* data) {
    // Both must be used up: no health but 2 armor is alive. Absent data is not dead.
    return data && data->CurrentHealth <= 0 && data->CurrentArmor <= 0;
}

void MidGameSaveData::LoadOnArrival(PlayerController* playerOne, PlayerController* playerTwo) {
    const Ref<FloorArrival> came = FindArrival();
    Ref<MidGamePlayerData> first = came ? came->playerOne : playerOneData;
    // The clone keeps the partner's things out of the stored arrival, which would otherwise grow
    // with each load. Only his passive items are joined to the first player's; his guns and active
    // items are not.
    if (came && came->playerTwo && !playerTwo) {  // who has gone home since, but the floor was made for what both had
        first = CommonTool::Clone(first.Get());
        std::ranges::copy(came->playerTwo->passiveItems, std::back_inserter(first->passiveItems));
    }
    // While this is set, RestoreEquipment neither lets the dead lie down nor takes away finds at
    // the final level. Both wait for LoadDataFromMidGameSave, so it must be cleared again here.
    m_isArriving = true;
    InitializePlayerData(playerOne, first, true);
    InitializePlayerData(playerTwo, came ? came->playerTwo : playerTwoData, false);
    m_isArriving = false;
    // came is null only if the save has neither arrival nor floor, so what follows is for a new
    // floor alone.
    if (came) return;
    FloorArrival::RestoreMagnificence(magnificence);
    for (const PlayerController* player : {playerOne, playerTwo})  // the floor is new to what they have, too
        if (player)
            for (PassiveItem* item : player->passiveItems) item->loadFromSave = false;
}

static FreeRoutine TellWhoIsFirst(Ref<PlayerController> first) {
    constexpr float kTime = 6;
    while (first && !GameManager::InLevel()) co_await NextFrame();
    // The player may go away during either wait, so first is tested again before it is used.
    co_await Seconds(1);
    if (first) HeroNotice::Show("#T_GOES_ON_AS", *first, kTime);
}

// Where nobody can tell who had which, whoever chose to go on is the first.
static void ShareOutDevices(const std::array<std::string, 2>& had, PlayerController* playerOne,
                            PlayerController* playerTwo) {
    GameManager* game = GameManager::Instance();
    if (!KeptDevices::GiveBack(had)) {
        OrvikInput::ReassignAllControllers(MidGameSaveData::ContinuePressedDevice);
        game->StartRoutine(TellWhoIsFirst(playerOne));
        return;
    }
    // Entry 0 belongs to the first player and 1 to the second. Whoever had something other than
    // the keys, and has no pad now, gets a pause on arrival.
    for (PlayerController* player : {playerOne, playerTwo})
        if (had[player == playerTwo ? 1 : 0] != KeptDevices::kKeys && !KeysLesson::HasPad(*player))
            game->StartRoutine(LostPad::PauseOnArrival(player));
}

void MidGameSaveData::LoadDataFromMidGameSave(PlayerController* playerOne, PlayerController* playerTwo) {
    GameManager::Instance()->SetCurrentGameMode(savedGameMode);
    GameManager::Instance()->LastShortcutFloorLoaded = LastShortcutFloorLoaded;
    if (!GameNetPortal::IsMultiplayerMode())
        GameStatsManager::Instance()->AssignMidGameSavedSessionStats(PriorSessionStats);
    // A save for two may be continued by one; then the second player's data and the sharing of
    // devices are passed over.
    const bool isForTwo = savedGameType == GameManagerGameType::COOP_2_PLAYER && playerTwo;
    // Who comes to a new floor has all that he had, and what it gives to whoever comes. Only the dead lie down.
    const bool isNew = !floor && !IsAtFinalLevel() && !GameNetPortal::IsMultiplayerMode();
    // At a new floor the living are skipped, as LoadOnArrival has already given them everything.
    // The dead go through it once more, now with m_isArriving cleared, so that RestoreHealth can
    // lay them down.
    auto bring = [&](PlayerController* player, MidGamePlayerData* data, bool isPlayerOne) {
        if (!isNew || IsDead(data)) InitializePlayerData(player, data, isPlayerOne);
    };
    bring(playerOne, playerOneData, true);
    if (isForTwo) bring(playerTwo, playerTwoData, false);
    // Both data are read without a test here, so a save for two must have them, which
    // HasItsPlayers checks.
    if (isForTwo) ShareOutDevices({playerOneData->device, playerTwoData->device}, playerOne, playerTwo);
    // Cleared only after ShareOutDevices, which may still need it. It is static and would
    // otherwise last into the next load.
    ContinuePressedDevice = nullptr;
    if (!isNew) RestoreWhatHasHappened();
    // Comes last, once the players have their things and the statics are back.
    if (RunKeeper* keeper = floor ? RunKeeper::OfFloor() : nullptr) keeper->RestoreFloor(floor);
}

void MidGameSaveData::RestoreWhatHasHappened() const {
    // Where the save has no shop or run data, the game keeps what it has.
    if (StaticShopData) BaseShopController::LoadFromMidGameSave(StaticShopData);
    if (RunData) GameManager::Instance()->RunData = RunData;
    PlayerController::s_isRodIzaLordRevive = isRodIzaLordRevive;
    RunStatic::RestoreAll(statics);
    plan.Restore();
    // Whoever comes back to a session is the first one here, though his partner was when it was saved.
    const PlayerController* first = GameManager::Instance()->PrimaryPlayer();
    // A copy, since the values may be swapped and the save must stay as it was. Saved as {3, 5}
    // for characters A and B, it becomes {5, 3} if B is now the primary player. With two of the
    // same character nothing is swapped.
    std::vector<float> each = magnificence;
    if (first && playerOneData && playerTwoData && each.size() == 2 &&
        playerOneData->CharacterIdentity != first->characterIdentity &&
        playerTwoData->CharacterIdentity == first->characterIdentity)
        std::swap(each[0], each[1]);
    FloorArrival::RestoreMagnificence(each);
}

void MidGameSaveData::AddObjectsFormMidGameSave(PlayerController* player) {
    if (!player) return Log::Error("SXXX");
    auto isOfPlayer = [&](MidGamePlayerData* data) {
        return data && data->CharacterIdentity == player->characterIdentity;
    };
    // Matched by character, not by seat; if both data have the same one, the first is taken. If
    // neither fits, the player is left as he is.
    MidGamePlayerData* data = isOfPlayer(playerOneData) ? playerOneData : playerTwoData;
    if (!isOfPlayer(data)) return;
    data->score.GiveBack();
    if (data->CostumeID != 0) player->SwapToAlternateCostume(data->CostumeID);
    // Passed as player one whichever data it was, so keys and money are given back too.
    InitializePlayerData(player, data, true);
    if (data->CurrentHealth > 0 || data->CurrentArmor > 0) return;
    player->healthHaver()->ForceSetCurrentHealth(0);
    player->DieOnMidgameLoad();
    player->IsGhost = true;
}
