/*
 * Loads the account's statistics into one shared instance and writes them back to the file for
 * single play or for two players. Load has to run first; it also sets netMode, by which Save later
 * picks the file. Two things don't follow that file: the meta currency has a file of its own that
 * overrides the loaded count, and diamonds and belongings are taken from the single-play file even
 * in a game for two. One shared switch, s_mustNotSave, stops the writing while the files must not
 * be replaced.
 */
#include "run/GameStatsManager.h"

#include "core/GameWindows.h"
#include "core/Listen.h"
#include "dungeon/GlobalDungeonDataValidTilesets.h"
#include "engine/math/Mathf.h"
#include "engine/platform/DateTime.h"
#include "engine/platform/Program.h"
#include "engine/scene/FrameLoop.h"
#include "engine/scene/WorldStatic.h"
#include "net/PlayerService.h"
#include "player/PlayableCharacters.h"
#include "run/DataCenterComponent.h"
#include "run/FloorArrival.h"
#include "run/GameManager.h"
#include "run/GameOptions.h"
#include "run/GameStats.h"
#include "run/HostsChoices.h"
#include "run/PlatformInterface.h"
#include "run/PlayerPrefs.h"
#include "run/RunEvents.h"
#include "run/RunFloor.h"
#include "run/SaveManager.h"
#include "run/SettingDataKey.h"
#include "world/quests/MonsterHunt.h"

RECORD(EncounteredObjectData, encounterCount, differentiator, hasBeenDezavazovivAnnounced);
// The names match the fields that the class declares under what is saved; the session's members
// aren't among them. A new field that is to be saved belongs in both places.
CLASS(GameStatsManager, Object, m_characterStats, m_encounteredTrackables, m_encounteredFlows, m_encounteredRooms,
      m_flags, m_persistentStringsLastIndices, m_encounteredSynergiesByID, huntProgress, CurrentResRatShopSeed,
      CurrentZodovEquipSeed, CurrentAccumulatedZedozevoviExperience, CurrentRobotArmFloor,
      NumberRunsValidCellWithoutSpawn, AccumulatedBeetleMerchantChance, AccumulatedUsedBeetleMerchantChance,
      LastBossEncounteredMap, forcedUnlocks, midGameSaveGuid, savedSystemHash, isChump, isTurboMode, rainbowRunToggled,
      diamond, belongings, saveTime);
WORLD_STATIC(GameStatsManager::netMode);
WORLD_STATIC(GameStatsManager::NeedSaveMetaCurrency);

GameStatsManager::GameStatsManager() { UpdateSaveTime(); }

// Logs but still returns null before the first Load, so code that may run that early should ask
// HasInstance.
GameStatsManager* GameStatsManager::Instance() {
    if (!s_instance) Log::Error("Trying to access GameStatsManager before it has been initialized.");
    return s_instance;
}

// --- Loading ---

namespace {
// Mode 0 takes whatever GameSave() names at that moment, 1 and 2 name their files outright. The
// test comes first because a larger mode would read past the array.
bool LoadFile(uint8_t mode, Ref<GameStatsManager>& stats) {
    if (mode > 2) return false;
    const SaveManager::SaveType* kinds[] = {&SaveManager::GameSave(), &SaveManager::GameSave_Single,
                                            &SaveManager::GameSave_Multi};
    return SaveManager::Load(*kinds[mode], stats);
}

// The account has its diamonds, and what it got for them, once, whatever is played: they stand in the file of single
// play.
Ref<GameStatsManager> LoadAccount() {
    Ref<GameStatsManager> account;
    return SaveManager::Load(SaveManager::GameSave_Single, account) ? account : New<GameStatsManager>();
}
// Reads the single-play file, replaces two fields and writes it back, so the statistics of single
// play survive. With 40 diamonds in a game for two, that file gets the 40 and keeps its own
// playtime.
void SaveWealthOfAccount(const GameStatsManager& played) {
    if (!GameStatsManager::MaySave()) return;
    const Ref<GameStatsManager> account = LoadAccount();
    account->diamond = played.diamond;
    account->belongings = played.belongings;
    SaveManager::Save(*account, SaveManager::GameSave_Single, account->PlaytimeMin());
}

// Whether a copy from the cloud has taken the file's place.
bool IsFromCloud() {
    // A missing entry counts like "V0": not from the cloud. The key depends on netMode, so Load
    // sets the mode before it asks.
    if (!SaveManager::HasFile(SaveManager::GameSave())) return false;
    const std::string key =
        SaveManager::KeyOf(GameStatsManager::netMode == 1 ? SettingDataKey::UserGameSaveLocalVersion
                                                          : SettingDataKey::UserGameSaveMultiLocalVersion);
    return PlayerPrefs::HasKey(key) && PlayerPrefs::GetString(key) != "V0";
}

// Asking also marks the account as checked: the next call for the same account and save version
// returns false. Load therefore calls it only after a failed check, so that an ordinary load
// doesn't use up the first time.
bool IsFirstCheckOfAccount() {
    std::string key = PlayerService::SelfPlayerObjectId() + SaveManager::Version;
    if (PlayerPrefs::HasKey(key)) return false;
    PlayerPrefs::SetString(key, "true");
    PlayerPrefs::Save();
    return true;
}
}  // namespace

void GameStatsManager::Load(uint8_t newMode, bool failedCheck) {
    // A static local is initialized once, so Forget is registered a single time however often Load
    // runs.
    [[maybe_unused]] static const bool isForgotten = (FrameLoop::OnReset.Add<&GameStatsManager::Forget>(), true);
    SaveManager::Init();
    GameOptions::Load();
    // Must come before netMode changes, since Save picks its file by it. Going from 1 to 2 the
    // other way round would write the single-play statistics into the file for two players.
    if (newMode != 0 && newMode != netMode) Save();  // what was played until now
    bool isLoaded = LoadFile(newMode, s_instance);
    Log::Message("CORVANE=>LoadGame forceMode: {0}  failedCheck:{1}  success:{2}~~~~", newMode, failedCheck, isLoaded);
    if (newMode != 0) netMode = newMode;
    bool isFirstCheck = failedCheck && IsFirstCheckOfAccount();
    // Saving is blocked only when all four hold: nothing loaded, the check failed, it wasn't the
    // account's first, and the file is from the cloud. Any other outcome sets this to false and so
    // also lifts a block that LetGo left.
    s_mustNotSave = !isLoaded && failedCheck && !isFirstCheck && IsFromCloud();
    if (!isLoaded) s_instance = New<GameStatsManager>();
    // Returns with a new, empty instance in place, so that Instance() isn't null while the window
    // is open. Quests and currency aren't read, and StatisticsRead isn't raised.
    if (s_mustNotSave) {
        Log::Warning("加载存档失败");
        GameWindows::Ask({.title = GameWindows::TextOf("#T_NEW_WINDOW_TIPS_7"),
                          .content = GameWindows::TextOf("#T_NEW_WINDOW_TIPS_21"),
                          .confirm = Program::Quit});
        return;
    }
    // A new instance has no progress yet, so it is made here; OnLoaded then runs for a loaded one
    // and a new one alike.
    if (!s_instance->huntProgress) s_instance->huntProgress = New<MonsterHuntProgress>();
    s_instance->huntProgress->OnLoaded();
    if (netMode == 2) {
        s_instance->UnlockForTwoPlayers();
        const Ref<GameStatsManager> account = LoadAccount();
        s_instance->diamond = account->diamond;
        s_instance->belongings = account->belongings;
    }
    // Before StatisticsRead, so that whoever listens already finds the amount from the currency's
    // own file.
    ReadMetaCurrency();
    RunEvents::StatisticsRead();
}

void GameStatsManager::Forget() {
    s_instance = nullptr;
    s_mustNotSave = false;
}

// The statistics stay readable; only saving stops. Without an instance there is nothing to hold
// back, and the switch is cleared. The next Load decides it anew.
void GameStatsManager::LetGo() { s_mustNotSave = HasInstance(); }
LISTEN(PlayerService::OnAccountChanges, &GameStatsManager::LetGo);

// Without the currency's file the loaded statistics stand. Otherwise the count is cleared for the
// account first and the whole amount goes to one character, so that nothing is counted twice: with
// 20 and 30 on two characters and 70 in the file, one ends with 70.
void GameStatsManager::ReadMetaCurrency() {
    float amount = 0;
    if (!SaveManager::Load(SaveManager::MetaCurrencyOverride, amount)) return;
    s_instance->ClearStatValueGlobal(TrackedStats::META_CURRENCY);
    GameStats* first = nullptr;
    for (int character : EnumNamesOf<PlayableCharacters>().Values())
        if (!first) first = s_instance->StatsOf(PlayableCharacters(character));
    // A new account has no character with statistics, so Pilot's are made to hold the amount.
    if (!first) first = s_instance->MakeStatsOf(PlayableCharacters::Pilot);
    first->SetStat(TrackedStats::META_CURRENCY, Mathf::Round(amount));
    Log::Message(" 读 #币  {0} ", amount);
}

// Two players find open what one has to earn.
void GameStatsManager::UnlockForTwoPlayers() {
    using enum TombrelFlags;
    auto set = [this](std::initializer_list<TombrelFlags> flags) {
        for (TombrelFlags flag : flags) SetFlag(flag, true);
    };
    set({BLACKSMITH_RECEIVED_BUSTED_TELEVISION, FLAG_ZODOV_UNLOCKED, ZORUVEZADE_UNLOCKED, SECRET_BULLETMAN_SEEN_05,
         BLACKSMITH_MET_PREVIOUSLY, BLACKSMITH_BULLET_COMPLETE, BLACKSMITH_ELEMENT1, BLACKSMITH_ELEMENT2,
         BLACKSMITH_ELEMENT3, BLACKSMITH_ELEMENT4, ZEVORA_ACTIVE_IN_FOYER});
    // Tests the account's count but sets Pilot's. A count of 7 is raised this way, one of 12
    // stays, and a second load changes nothing more.
    for (TrackedStats stat : {TrackedStats::MERCHANT_PURCHASES_GOOP, TrackedStats::MERCHANT_PURCHASES_TRUCK})
        if (GetPlayerStatValue(stat) < 10) MakeStatsOf(PlayableCharacters::Pilot)->SetStat(stat, 10);
    set({LOST_ADVENTURER_RESCUED_FROM_CELL,
         GUNDUEL_KING_RESCUED_FROM_CELL,
         REVADERIZI_MET_PREVIOUSLY,
         LOST_ADVENTURER_ACTIVE_IN_FOYER,
         GUNDUEL_KING_ACTIVE_IN_FOYER,
         BRINKGOBLIN_ACTIVE_IN_FOYER,
         BRINKGOBLIN_TRIGGERED_FIRST_DUNGEON,
         BRINKGOBLIN_TRIGGERED_SECOND_DUNGEON,
         BRINKGOBLIN_TRIGGERED_THIRD_DUNGEON,
         BRINKGOBLIN_COMPLETED_THIRD_DUNGEON,
         BRINKGOBLIN_COMPLETED_SECOND_DUNGEON,
         BRINKGOBLIN_COMPLETED_FIRST_DUNGEON,
         BRINKGOBLIN_RECEIVED_REWARD,
         DOZAZA_ACTIVE_IN_FOYER,
         META_SHOP_ACTIVE_IN_FOYER,
         SORCERESS_ACTIVE_IN_FOYER,
         SHERPA_ACTIVE_IN_ELEVATOR_ROOM,
         TUTORIAL_COMPLETED,
         TUTORIAL_KILLED_ZIRIDIRS_RIVAL,
         TUTORIAL_TALKED_AFTER_RIVAL_KILLED,
         SHOP_TRUCK_ACTIVE,
         HARUVO_ACTIVE_IN_FOYER,
         TONIC_ACTIVE_IN_FOYER,
         TONIC_EVER_SPOKEN,
         SYNERPATRON_UNLOCKED,
         SYNERPATRON_EVER_SPOKEN,
         ITEMSPECIFIC_DEZAVAZOVIV_COMPLETE});
    for (auto flag :
         {CharacterSpecificTombrelFlags::KILLED_PAST, CharacterSpecificTombrelFlags::KILLED_PAST_ALTERNATE_COSTUME})
        for (auto character : {PlayableCharacters::Pilot, PlayableCharacters::Convict, PlayableCharacters::Soldier,
                               PlayableCharacters::Guide, PlayableCharacters::Robot, PlayableCharacters::Bullet})
            SetCharacterSpecificFlag(character, flag, true);
    if (!DataCenterComponent::IsOpenNetShortcutElevator) return;
    set({SHERPA_READY_FOR_UNLOCKS, SHERPA_UNLOCK1_COMPLETE, SHERPA_UNLOCK1_ELEMENT1, SHERPA_UNLOCK1_ELEMENT2,
         SHERPA_UNLOCK2_COMPLETE, SHERPA_UNLOCK2_ELEMENT1, SHERPA_UNLOCK2_ELEMENT2, SHERPA_UNLOCK3_COMPLETE,
         SHERPA_UNLOCK3_ELEMENT1, SHERPA_UNLOCK3_ELEMENT2, SHERPA_UNLOCK4_COMPLETE, SHERPA_UNLOCK4_ELEMENT1,
         SHERPA_UNLOCK4_ELEMENT2});
    // Set to the switch's value, so a flag from an earlier load can also be taken away. With the
    // elevator closed, the return above leaves it as it was loaded.
    SetFlag(SHERPA_HAS_UNLOCKED_BOSSRUSH, DataCenterComponent::IsOpenNetBossRush);
}

// Replaces the instance in memory; the file keeps the old statistics until something saves. A
// pointer taken from Instance() before this no longer leads to the current ones.
void GameStatsManager::DANGEROUS_ResetAllStats() {
    s_instance = New<GameStatsManager>();
    s_instance->huntProgress = New<MonsterHuntProgress>();
    s_instance->huntProgress->OnLoaded();
    SaveManager::ResetSaveSlot = false;
}

// --- Saving ---

bool GameStatsManager::Save() {
    // A refusal returns false just as a failed write does, so the caller can't tell them apart.
    if (!GameManager::HasInstance() || !s_instance || s_mustNotSave || ArrivalMoment::HidesSomething()) return false;
    if (Platform()) Platform()->StoreStats();
    Log::Message("GameStatsManager 保存存档");
    s_instance->UpdateSaveTime();
    // Where they came from, also when a friend has joined since.
    const SaveManager::SaveType& file = netMode > 1 ? SaveManager::GameSave_Multi : SaveManager::GameSave_Single;
    bool isSaved = SaveManager::Save(*s_instance, file, s_instance->PlaytimeMin());
    // Written even when the statistics failed. Its own result is only logged, so the returned
    // value speaks for the statistics alone.
    SaveMetaCurrency();
    return isSaved;
}

void GameStatsManager::SaveMetaCurrency() {
    if (!s_instance || s_mustNotSave) return;
    int amount = Mathf::RoundToInt(s_instance->GetPlayerStatValue(TrackedStats::META_CURRENCY));
    bool isSaved = SaveManager::Save(amount, SaveManager::MetaCurrencyOverride, s_instance->PlaytimeMin());
    Log::Message(" 写 #币  {0}, isSuc={1}", amount, isSaved);
}

void GameStatsManager::UpdateSaveTime() { saveTime = std::to_string(DateTime::UnixMilliseconds()); }

// In a game for two, Save writes the file for two players, but Load takes the diamonds from the
// single-play file. Without the second write the next load would bring back the old number.
void GameStatsManager::SetDiamond(int value) {
    diamond = value;
    Save();
    if (netMode > 1) SaveWealthOfAccount(*this);
}

// They once stood in the settings of the device.
std::string GameStatsManager::Belonging(const std::string& key) const {
    // A text in belongings wins over one in the settings, so a key moves over the first time it is
    // set.
    const std::string* text = belongings.Find(key);
    return text ? *text : PlayerPrefs::GetString(PlayerService::KeyOf(key.c_str()));
}

void GameStatsManager::SetBelonging(const std::string& key, std::string text) {
    belongings[key] = std::move(text);
    // The number stays the same; the call is for its saving, which reaches both files in a game
    // for two.
    SetDiamond(diamond);
}

// The count is in seconds: 200 give 3.33 and so 3 minutes.
int GameStatsManager::PlaytimeMin() const {
    return Mathf::RoundToInt(GetPlayerStatValue(TrackedStats::TIME_PLAYED) / 60);
}

// --- Quests and modes ---

GlobalDungeonDataValidTilesets GameStatsManager::GetCurrentRobotArmTileset() const {
    const GlobalDungeonDataValidTilesets floor = RunFloor::At(CurrentRobotArmFloor).tileset;
    // A floor without a tileset becomes -1, so that the result equals no value that is 0 by
    // default.
    return floor == GlobalDungeonDataValidTilesets() ? GlobalDungeonDataValidTilesets(-1) : floor;
}

bool GameStatsManager::IsRainbowRun() const {
    using enum GameManagerLevelOverrideState;
    // A choice by the host, even a false one, goes before the player's own; without one the saved
    // setting decides.
    const bool isChosen = HostsChoices::RainbowRun.value_or(rainbowRunToggled);
    if (!isChosen || !GameManager::HasInstance()) return isChosen;
    GameManagerLevelOverrideState state = GameManager::Instance()->CurrentLevelOverrideState();
    return state != CHARACTER_PAST && state != FOYER && state != TUTORIAL;
}

int GameStatsManager::GetPersistentStringLastIndex(const std::string& key) const {
    const int* index = m_persistentStringsLastIndices.Find(key);
    // 0 is a valid index, so "none yet" needs a value outside the range.
    return index ? *index : -1;
}

void GameStatsManager::SetPersistentStringLastIndex(const std::string& key, int value) {
    m_persistentStringsLastIndices[key] = value;
}
