/*
 * Keeps copies of the local saves in the cloud: daily ones of the progress for single and
 * multiplayer, the meta currency, and the run in progress. All go through
 * PushLocalGameSaveToRemote, which uploads under a new version, remembers that version locally and
 * then deletes the copies it replaces. Listeners start the upload when a run is saved, and report
 * the run as ended when its save is deleted.
 */
#include "online/CloudCopies.h"

#include "core/Listen.h"
#include "engine/content/Files.h"
#include "engine/platform/DateTime.h"
#include "online/EndedRuns.h"
#include "online/GameSaveService.h"
#include "online/SDKEntry.h"
#include "online/SDKRecords.h"
#include "run/GameManager.h"
#include "run/MidGameSaveData.h"
#include "run/PlayerPrefs.h"
#include "run/RunEvents.h"
#include "run/SaveManager.h"
#include "run/SettingDataKey.h"

static constexpr size_t kKeptCopies = 5;  // one a day

static std::string KnownVersion(const std::string& key) { return PlayerPrefs::GetString(key, "V0"); }

// The older copies go last, so that there is one at any moment.
Task<> CloudCopies::PushLocalGameSaveToRemote(std::string saveName, std::string localVersionKey,
                                              std::string locaSaveName, bool isGameSave) {
    const SaveManager::SaveSlot slot = SaveManager::CurrentSaveSlot;
    const std::string key = SaveManager::KeyOf(localVersionKey.c_str());
    std::vector<SDKGameSaveData> older = co_await GameSaveService::Instnace()->QueryRemoteGameSaveForAll();
    if (slot != SaveManager::CurrentSaveSlot) co_return;  // the player has changed it meanwhile
    // Worked out from all the copies and the version known here, so it has to come before the list
    // is cut down to those to be deleted.
    const std::string version = GameSaveService::NextVersion(older, saveName, KnownVersion(key));
    // What stays in the list is deleted below: the copies of the same name and, for a game save,
    // those of its "Info_" companion.
    std::erase_if(older, [&](const SDKGameSaveData& copy) {
        return copy.GameSave.Name != saveName && (!isGameSave || copy.GameSave.Name != "Info_" + saveName);
    });
    co_await GameSaveService::Instnace()->CreateRemoteGameSave(saveName, version, locaSaveName, isGameSave);
    // Noted only once the upload is through; if that throws, the known version stays and the older
    // copies are not deleted.
    GameSaveService::Know(key, version);
    for (const SDKGameSaveData& copy : older) co_await SDKEntry::DeleteGameSave(copy);
}

Task<> CloudCopies::PushLocalUserGameSaveToRemote(bool bNetMode) {
    std::string prefix = bNetMode ? "GameSave_Multi20240524_" : "GameSave20240524_";
    // One name for each UTC day, so a second push on the same day replaces the first.
    std::string name = prefix + DateTime::UtcNow().ToText("%Y%m%d");
    GameSaveService* service = GameSaveService::Instnace();
    std::vector<SDKGameSaveData> copies = co_await service->QueryRemoteGameSaveForAll();
    // Neither the "Info_" companions nor the other mode's saves start with this prefix, so only
    // this mode's daily saves are counted.
    std::erase_if(copies, [&](const SDKGameSaveData& copy) { return !copy.GameSave.Name.starts_with(prefix); });
    std::ranges::stable_sort(copies, {}, [](const SDKGameSaveData& copy) { return copy.GameSave.CreatedAt; });
    // The oldest is in front. Of seven copies two go here, each with its companion.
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

// Nobody is asked here: what another device has saved meanwhile stays until the player has chosen.
Task<> CloudCopies::PushLocalBattleGameSaveToRemote() {
    const std::string key = SaveManager::KeyOf(SettingDataKey::BattleGameSaveLocalVersion);
    const GameSaveService::RemoteSave other =
        co_await GameSaveService::Instnace()->QueryRemoteGameSave(GameSaveService::SavedRun);
    // Has to come before the push, which would delete the other device's copy as an older one. A
    // version below the cloud's means that this device doesn't know the latest run.
    if (GameSaveService::CompareVersion(KnownVersion(key), other.version) < 0)
        co_return Log::Message("The account has another run in the cloud");
    co_await PushLocalGameSaveToRemote(GameSaveService::SavedRun, SettingDataKey::BattleGameSaveLocalVersion,
                                       SaveManager::MidGameSave.GetDefaultfilePattern(), false);
}

Task<> CloudCopies::PushCMOSaveToRemote() {
    return PushLocalGameSaveToRemote("MetaCurrencyOverride20240524.txt", SettingDataKey::UserMetaCurrencyLocalVersion,
                                     SaveManager::MetaCurrencyOverride.GetDefaultfilePattern(), false);
}

// --- The saved run ---

static Task<> UploadMidgameSave() {
    const std::string fileName = SaveManager::MidGameSave.GetDefaultfilePattern();
    GameSaveService* service = GameSaveService::Instnace();
    // The push goes ahead only if the save could be copied to the cloud's temporary file.
    bool isCopied = static_cast<bool>(
        Files::Copy(service->GetLocalGameSaveFilePath(fileName), service->GetLocalCloudTempFilePath(fileName)));
    try {
        if (isCopied) co_await CloudCopies::PushLocalBattleGameSaveToRemote();
    } catch (...) {
        // A failed push ends in the same message as a failed copy; the exception stops here, since
        // the listener doesn't wait for the task.
        isCopied = false;
    }
    if (!isCopied) Log::Message("同步频率太高了,复制文件失败:{0}", fileName);
}

LISTEN(RunEvents::Saved, [] { UploadMidgameSave(); });

static Task<> TellOfEndedRun() {
    Ref<MidGameSaveData> run;
    // The seed is noted before the cloud is told, so that a failed call leaves it for a later one.
    // TellCloud is called even if no run was added now.
    if (SDKEntry::HasService() && SaveManager::Load(SaveManager::MidGameSave, run)) EndedRuns::Add(run->randomSeed);
    try {
        co_await EndedRuns::TellCloud();
    } catch (const std::exception& error) {
        Log::Warning("The cloud hears later that the run has ended: {0}", error.what());
    }
}

LISTEN(RunEvents::Deleted, [] { TellOfEndedRun(); });
