#include <charconv>

#include "app/PlayerPrefs.h"
#include "app/SettingDataKey.h"
#include "engine/platform/DateTime.h"
#include "online/GameSaveService.h"
#include "online/SDKRecords.h"
#include "run/GameManager.h"
#include "run/SaveManager.h"

static constexpr const char* kBattleSave = "ActiveA_20240524.game";
static constexpr size_t kKeptCopies = 5;  // one a day

// Versions are written as V7; what was never uploaded has V0.
static int ReadVersion(const std::string& key) {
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

Task<> GameManager::PushLocalGameSaveToRemote(std::string saveName, std::string localVersionKey,
                                              std::string locaSaveName, bool isGameSave) {
    std::string version = Format("V{0}", ReadVersion(localVersionKey) + 1);
    StoreVersion(localVersionKey, version);
    GameSaveService* service = GameSaveService::Instnace();
    bool isDeleted = co_await service->DeleteRemoteGameSave(saveName);
    if (isGameSave) co_await service->DeleteRemoteGameSave("Info_" + saveName);
    if (isDeleted) co_await service->CreateRemoteGameSave(saveName, version, locaSaveName, isGameSave);
}

Task<> GameManager::PushLocalUserGameSaveToRemote(bool bNetMode) {
    std::string prefix = bNetMode ? "GameSave_Multi20240524_" : "GameSave20240524_";
    std::string name = prefix + DateTime::UtcNow().ToText("%Y%m%d");
    GameSaveService* service = GameSaveService::Instnace();
    std::vector<SDKGameSaveData> copies = co_await service->QueryRemoteGameSaveForAll();
    std::erase_if(copies, [&](const SDKGameSaveData& copy) { return !copy.GameSave.Name.starts_with(prefix); });
    std::ranges::stable_sort(copies, {}, [](const SDKGameSaveData& copy) { return copy.GameSave.CreatedAt; });
    for (; copies.size() > kKeptCopies; copies.erase(copies.begin())) {
        std::string oldest = copies.front().GameSave.Name;
        co_await service->DeleteRemoteGameSave(oldest);
        co_await service->DeleteRemoteGameSave("Info_" + oldest);
    }
    // Makes room for today's.
    if (copies.size() == kKeptCopies && copies.back().GameSave.Name != name)
        co_await service->DeleteRemoteGameSave(copies.front().GameSave.Name);

    const SaveManager::SaveType& kind = bNetMode ? SaveManager::GameSave_Multi : SaveManager::GameSave_Single;
    const char* key =
        bNetMode ? SettingDataKey::UserGameSaveMultiLocalVersion : SettingDataKey::UserGameSaveLocalVersion;
    co_await PushLocalGameSaveToRemote(name, key, kind.GetDefaultfilePattern(), true);
}

Task<> GameManager::PushLocalBattleGameSaveToRemote() {
    return PushLocalGameSaveToRemote(kBattleSave, SettingDataKey::BattleGameSaveLocalVersion,
                                     SaveManager::MidGameSave.GetDefaultfilePattern(), false);
}

Task<> GameManager::PushCMOSaveToRemote() {
    return PushLocalGameSaveToRemote("MetaCurrencyOverride20240524.txt", SettingDataKey::UserMetaCurrencyLocalVersion,
                                     SaveManager::MetaCurrencyOverride.GetDefaultfilePattern(), false);
}

static Task<> DeleteRemoteMidGameData() {
    co_await GameSaveService::Instnace()->DeleteRemoteGameSave(kBattleSave);
    StoreVersion(SettingDataKey::BattleGameSaveLocalVersion, "V0");
}

void GameManager::DeleteMidGameData() {
    Log::Message("删除战斗存档");
    SaveManager::DeleteCurrentSlotMidGameSave();
    DeleteRemoteMidGameData();
}

void GameManager::DeleteLocalData() {
    SaveManager::DeleteCurrentSlotMidGameSave();
    for (const auto* kind :
         {&SaveManager::GameSave_Single, &SaveManager::GameSave_Multi, &SaveManager::MetaCurrencyOverride}) {
        SaveManager::DeleteData(*kind);
        SaveManager::DeleteAllBackups(*kind);
    }
}
