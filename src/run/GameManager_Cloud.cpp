/*
 * Keeps the copies of the saves in the cloud and removes them there and on the device. The pushes
 * for progress, for the run and for the currency pick a name, a version key and a local file, then
 * meet in PushLocalGameSaveToRemote, which uploads first and clears away older copies afterwards.
 * PlayerPrefs holds a version for each key, and it changes only after the cloud has done its part.
 */
#include <charconv>

#include "app/PlayerPrefs.h"
#include "app/SettingDataKey.h"
#include "engine/platform/DateTime.h"
#include "net/GameNetPortal.h"
#include "online/GameSaveService.h"
#include "online/SDKEntry.h"
#include "online/SDKRecords.h"
#include "run/GameManager.h"
#include "run/GameStatsManager.h"
#include "run/SaveManager.h"

// One fixed name for the run, so a new upload replaces the previous one, while progress gets a
// name for each day.
static constexpr const char* kBattleSave = "ActiveA_20240524.game";
static constexpr size_t kKeptCopies = 5;  // one a day

// Versions are written as V7; what was never uploaded has V0.
static int ReadVersion(const std::string& key) {
    // A missing key counts as 0, so the first upload becomes V1. A text such as "7" or "V7x"
    // throws rather than starting the count again.
    if (!PlayerPrefs::HasKey(key)) return 0;
    std::string text = PlayerPrefs::GetString(key);
    int version = 0;
    const char* end = text.data() + text.size();
    if (!text.starts_with('V') || std::from_chars(text.data() + 1, end, version).ptr != end)
        throw DataError{Format("'{0}' is no version", text)};
    return version;
}

static void StoreVersion(const std::string& key, const std::string& version) {
    PlayerPrefs::SetString(key, version);
    PlayerPrefs::Save();
}

// The older copies go last, so that there is one at any moment.
Task<> GameManager::PushLocalGameSaveToRemote(std::string saveName, std::string localVersionKey,
                                              std::string locaSaveName, bool isGameSave) {
    // The new number is worked out here but stored only after the upload: with V7 stored, V8 is
    // sent, and if that fails V7 stays and V8 is tried again.
    const std::string key = GameSaveService::VersionKeyOf(localVersionKey.c_str());
    const std::string version = Format("V{0}", ReadVersion(key) + 1);
    std::vector<SDKGameSaveData> older = co_await GameSaveService::Instnace()->QueryRemoteGameSaveForAll();
    // What stays in the list is what will be deleted: copies of the same name and, for a game
    // save, those named "Info_" plus that name. The list is taken before the upload, so the new
    // copy isn't in it.
    std::erase_if(older, [&](const SDKGameSaveData& copy) {
        return copy.GameSave.Name != saveName && (!isGameSave || copy.GameSave.Name != "Info_" + saveName);
    });
    const bool isCreated =
        co_await GameSaveService::Instnace()->CreateRemoteGameSave(saveName, version, locaSaveName, isGameSave);
    if (!isCreated) co_return;
    StoreVersion(key, version);
    for (const SDKGameSaveData& copy : older) co_await SDKEntry::DeleteGameSave(copy);
}

Task<> GameManager::PushLocalUserGameSaveToRemote(bool bNetMode) {
    std::string prefix = bNetMode ? "GameSave_Multi20240524_" : "GameSave20240524_";
    std::string name = prefix + DateTime::UtcNow().ToText("%Y%m%d");
    GameSaveService* service = GameSaveService::Instnace();
    std::vector<SDKGameSaveData> copies = co_await service->QueryRemoteGameSaveForAll();
    // The "Info_" entries don't begin with the prefix, so they don't count as copies; nor do the
    // saves of the other mode.
    std::erase_if(copies, [&](const SDKGameSaveData& copy) { return !copy.GameSave.Name.starts_with(prefix); });
    std::ranges::stable_sort(copies, {}, [](const SDKGameSaveData& copy) { return copy.GameSave.CreatedAt; });
    // The list runs from the oldest to the newest. With seven copies the two oldest go, each with
    // its "Info_" entry, and five remain.
    for (; copies.size() > kKeptCopies; copies.erase(copies.begin())) {
        std::string oldest = copies.front().GameSave.Name;
        co_await service->DeleteRemoteGameSave(oldest);
        co_await service->DeleteRemoteGameSave("Info_" + oldest);
    }
    // Makes room for today's.
    if (copies.size() == kKeptCopies && copies.back().GameSave.Name != name)
        co_await service->DeleteRemoteGameSave(copies.front().GameSave.Name);

    // File, key and name prefix must belong to the same mode, or one mode's progress would be
    // stored over the other's.
    const SaveManager::SaveType& kind = bNetMode ? SaveManager::GameSave_Multi : SaveManager::GameSave_Single;
    const char* key =
        bNetMode ? SettingDataKey::UserGameSaveMultiLocalVersion : SettingDataKey::UserGameSaveLocalVersion;
    co_await PushLocalGameSaveToRemote(name, key, kind.GetDefaultfilePattern(), true);
}

// The task is handed on without being awaited here. PushLocalGameSaveToRemote takes its strings by
// value, so they outlive this call.
Task<> GameManager::PushLocalBattleGameSaveToRemote() {
    return PushLocalGameSaveToRemote(kBattleSave, SettingDataKey::BattleGameSaveLocalVersion,
                                     SaveManager::MidGameSave.GetDefaultfilePattern(), false);
}

Task<> GameManager::PushCMOSaveToRemote() {
    return PushLocalGameSaveToRemote("MetaCurrencyOverride20240524.txt", SettingDataKey::UserMetaCurrencyLocalVersion,
                                     SaveManager::MetaCurrencyOverride.GetDefaultfilePattern(), false);
}

// DeleteMidGameData doesn't await this, so a failure ends here as a warning. The version then
// stays as it is; after a success it is V0, and the next run's upload is V1.
static Task<> DeleteRemoteMidGameData() {
    try {
        co_await GameSaveService::Instnace()->DeleteRemoteGameSave(kBattleSave);
    } catch (const std::exception& error) {
        co_return Log::Warning("The run's copy in the cloud stays: {0}", error.what());
    }
    StoreVersion(GameSaveService::VersionKeyOf(SettingDataKey::BattleGameSaveLocalVersion), "V0");
}

// What is played with somebody else is saved by the host: the run on this device is another one, and stays.
void GameManager::DeleteMidGameData() {
    if (GameNetPortal::IsMultiplayerMode()) return GameStatsManager::Instance()->midGameSaveGuid.clear();
    Log::Message("删除战斗存档");
    SaveManager::DeleteCurrentSlotMidGameSave();
    DeleteRemoteMidGameData();
}

// The version keys aren't reset here, so the next upload counts on from the stored number.
void GameManager::DeleteLocalData() {
    SaveManager::DeleteCurrentSlotMidGameSave();
    for (const auto* kind :
         {&SaveManager::GameSave_Single, &SaveManager::GameSave_Multi, &SaveManager::MetaCurrencyOverride}) {
        SaveManager::DeleteData(*kind);
        SaveManager::DeleteAllBackups(*kind);
    }
}
