#include "app/LoginGameSaves.h"

#include "app/GameEntry.h"
#include "app/PlayerPrefs.h"
#include "app/SettingDataKey.h"
#include "app/UIComponent.h"
#include "app/UIExtension.h"
#include "engine/content/Files.h"
#include "engine/content/JsonRecords.h"
#include "online/CloudSavePanel.h"
#include "online/GameSaveService.h"
#include "online/SDKRecords.h"
#include "online/SaveNeedlessHandler.h"
#include "run/GameStatsManager.h"
#include "run/MidGameSaveData.h"
#include "run/SaveManager.h"

static constexpr const char* kWaiting = "commonTag";
static constexpr const char* kCurrency = "MetaCurrencyOverride20240524.txt";  // in the cloud
static GameSaveService& Service() { return *GameSaveService::Instnace(); }
using UIExtension::TextOf;
static void Tell(const char* key) {
    GameEntry::UI()->CloseWindow(UIWindowId::CommonFlyText);  // an older one would stay
    UIExtension::ShowTextOf(key);
}

Task<> LoginGameSaves::Settle() {
    try {
        co_await SaveNeedlessHandler::DeleteNeedlessSaves();
        const std::string statistics = co_await LatestStatistics();
        if (statistics.empty()) co_await OfferDeviceSaves();
        const bool isFromCloud = co_await SettleStatistics(statistics);
        co_await SettleRun();
        if (isFromCloud) co_await SettleCurrency(statistics);
    } catch (const std::exception& error) {
        Log::Warning("The cloud's saves: {0}", error.what());
    }
    Log::Message("处理#币存档完成");
}

Task<> LoginGameSaves::TakeAll() {
    const std::string statistics = co_await LatestStatistics();
    if (!statistics.empty())
        co_await TakeStatistics(co_await Find(statistics, SettingDataKey::UserGameSaveLocalVersion,
                                              SaveManager::GameSave_Single.GetDefaultfilePattern()));
    Log::Message("处理用户存档完成[单机]");
    co_await TakeCurrency(co_await Find(kCurrency, SettingDataKey::UserMetaCurrencyLocalVersion,
                                        SaveManager::MetaCurrencyOverride.GetDefaultfilePattern()),
                          statistics);
    Log::Message("处理#币存档完成");
    GameStatsManager::Load(GameStatsManager::netMode);  // else the next save would bring back the old ones
}

// --- One copy ---

Task<LoginGameSaves::Copy> LoginGameSaves::Find(std::string name, const char* versionKey, std::string localName) {
    const GameSaveService::RemoteSave remote = co_await Service().QueryRemoteGameSave(name);
    co_return Copy{name, GameSaveService::VersionKeyOf(versionKey), localName, remote.address, remote.version};
}

Task<std::optional<LoginGameSaves::Copy>> LoginGameSaves::FindNewer(std::string name, const char* versionKey,
                                                                    std::string localName) {
    const Copy copy = co_await Find(name, versionKey, localName);
    const std::string local = PlayerPrefs::GetString(copy.versionKey, "V0");
    Log::Message("比较{0}版本号：localVersion={1} remoteVersion={2}", copy.name, local, copy.version);
    if (GameSaveService::CompareVersion(local, copy.version) < 0) co_return copy;
    co_return std::nullopt;
}

template <class T>
Task<bool> LoginGameSaves::Take(Copy copy) {
    bool isTaken = false;
    co_await Service().ReplaceLocalGameSaveFile(copy.address, copy.localName, SaveManager::IsSaveOf<T>,
                                                [&isTaken](bool isReplaced) { isTaken = isReplaced; });
    if (isTaken) Accept(copy);
    co_return isTaken;
}

void LoginGameSaves::Accept(const Copy& copy) {
    PlayerPrefs::SetString(copy.versionKey, copy.version);
    PlayerPrefs::Save();
}

// --- What the account has achieved ---

// One copy a day: the last name is the newest.
Task<std::string> LoginGameSaves::LatestStatistics() {
    std::string latest;
    for (const SDKGameSaveData& save : co_await Service().QueryRemoteGameSaveForAll())
        if (save.GameSave.Name.starts_with("GameSave20240524_")) latest = std::max(latest, save.GameSave.Name);
    co_return latest;
}

Task<bool> LoginGameSaves::SettleStatistics(std::string name) {
    if (name.empty()) co_return false;
    const std::optional<Copy> copy = co_await FindNewer(name, SettingDataKey::UserGameSaveLocalVersion,
                                                        SaveManager::GameSave_Single.GetDefaultfilePattern());
    if (!copy) co_return false;
    if (!co_await Ask("#T_NEW_WINDOW_TIPS_7", "#T_NEW_WINDOW_TIPS_22")) {
        // The local one has replaced it, and is the newer one for other devices.
        if (Files::Exists(Service().GetLocalGameSaveFilePath(copy->localName))) Accept(*copy);
        co_return false;
    }
    co_await TakeStatistics(*copy);
    co_return true;
}

Task<> LoginGameSaves::TakeStatistics(Copy copy) {
    const bool isTaken = co_await Take<Ref<GameStatsManager>>(copy);
    Tell(isTaken ? "#T_NEW_FLY_TIPS_36" : "#T_NEW_FLY_TIPS_37");
}

Task<bool> LoginGameSaves::Ask(const char* title, const char* question) {
    TaskSource<bool> answer;
    UIExtension::CloseWaitingWindow(GameEntry::UI(), kWaiting);
    UIExtension::OpenCommonConfirmWindow(
        GameEntry::UI(), TextOf(title), TextOf(question), [answer] { answer.SetResult(true); },
        [answer] { answer.SetResult(false); });
    const bool isWanted = co_await answer.GetTask();
    UIExtension::OpenWaitingWindow(GameEntry::UI(), kWaiting);
    co_return isWanted;
}

// A new account may go on where the player was without one.
Task<> LoginGameSaves::OfferDeviceSaves() {
    const std::string device = Files::PersistentFolder() + "/" + GameSaveService::DeviceAccount() + "/";
    const std::string statistics = SaveManager::GameSave_Single.GetDefaultfilePattern();
    if (Files::Exists(Service().GetLocalGameSaveFilePath(statistics)) || !Files::Exists(device + statistics)) co_return;
    if (!co_await Ask("#T_NEW_WINDOW_TIPS_7", "#T_TAKE_SAVES_ALONG")) co_return;
    for (const auto* kind : {&SaveManager::GameSave_Single, &SaveManager::GameSave_Multi,
                             &SaveManager::MetaCurrencyOverride, &SaveManager::MidGameSave}) {
        const std::string file = kind->GetDefaultfilePattern();
        if (Files::Exists(device + file)) Files::Copy(device + file, Service().GetLocalGameSaveFilePath(file));
    }
}

// --- The run that was interrupted ---

Task<> LoginGameSaves::SettleRun() {
    const std::optional<Copy> copy =
        co_await FindNewer("ActiveA_20240524.game", SettingDataKey::BattleGameSaveLocalVersion,
                           SaveManager::MidGameSave.GetDefaultfilePattern());
    if (copy && !co_await Take<Ref<MidGameSaveData>>(*copy)) Log::Message("更新战斗存档失败");
}

// --- The currency ---

Task<> LoginGameSaves::SettleCurrency(std::string statisticsName) {
    const std::optional<Copy> copy = co_await FindNewer(kCurrency, SettingDataKey::UserMetaCurrencyLocalVersion,
                                                        SaveManager::MetaCurrencyOverride.GetDefaultfilePattern());
    if (copy) co_await TakeCurrency(*copy, statisticsName);
}

Task<> LoginGameSaves::TakeCurrency(Copy copy, std::string statisticsName) {
    if (co_await Take<int>(copy)) co_return Tell("#T_NEW_FLY_TIPS_36");
    Log::Message("#币云存档覆盖本地存档失败,尝试使用简略信息或本地#币");
    if (!statisticsName.empty()) co_await TakeLargerCurrency(statisticsName);
}

Task<> LoginGameSaves::TakeLargerCurrency(std::string statisticsName) {
    const GameSaveService::RemoteSave remote = co_await Service().QueryRemoteGameSave("Info_" + statisticsName);
    std::string text;
    co_await Service().DownloadFile(remote.address, [&text](bool, const std::string& content) { text = content; });
    if (text.empty()) co_return;
    CloudSaveInfo info;
    try {
        ReadJson(text, info);
    } catch (const DataError& error) {
        co_return Log::Warning("{0}", error.text);
    }
    int local = 0;
    SaveManager::Load(SaveManager::MetaCurrencyOverride, local);
    const int larger = std::max(local, info.metaCurrencyNum);
    const bool isSaved =
        SaveManager::Save(larger, SaveManager::MetaCurrencyOverride, GameStatsManager::Instance()->PlaytimeMin());
    Log::Message("local#币:{0},remote#币{1} 写 #币  {2}, isSuc={3}", local, info.metaCurrencyNum, larger, isSaved);
}
