/*
 * Compares the versions recorded on this device with those in the cloud and replaces local files
 * where the cloud is ahead. Settle goes through statistics, interrupted run and currency in that
 * order, since the currency is only looked at once the cloud's statistics were taken. Find and
 * FindNewer describe a cloud file as a Copy, Take writes it over the local one, and Accept records
 * its version so that it no longer counts as newer. The run has its own path: FindRun only
 * gathers, SettleRun decides and writes.
 */
#include "app/LoginGameSaves.h"

#include "app/GameEntry.h"
#include "app/UIComponent.h"
#include "app/UIExtension.h"
#include "core/WaitingSign.h"
#include "engine/content/Files.h"
#include "engine/content/TwinFile.h"
#include "engine/core/JsonRecords.h"
#include "engine/platform/DateTime.h"
#include "net/PlayerService.h"
#include "online/CloudSavePanel.h"
#include "online/EndedRuns.h"
#include "online/GameSaveService.h"
#include "online/SDKRecords.h"
#include "online/SaveNeedlessHandler.h"
#include "online/ServiceLogins.h"
#include "run/GameStatsManager.h"
#include "run/MidGamePlayerData.h"
#include "run/MidGameSaveData.h"
#include "run/PlayerPrefs.h"
#include "run/RunFloor.h"
#include "run/SaveManager.h"
#include "run/SettingDataKey.h"
#include "text/StringTableManager.h"

static constexpr const char* kCurrency = "MetaCurrencyOverride20240524.txt";  // in the cloud
static GameSaveService& Service() { return *GameSaveService::Instnace(); }
using UIExtension::TextOf;
static void Tell(const char* key) {
    GameEntry::UI()->CloseWindow(UIWindowId::CommonFlyText);  // an older one would stay
    UIExtension::ShowTextOf(key);
}

Task<> LoginGameSaves::Settle() {
    try {
        // An exception in one step skips those after it, but is logged here, so whoever awaits the
        // login goes on.
        co_await SaveNeedlessHandler::DeleteNeedlessSaves();
        const std::string statistics = co_await LatestStatistics();
        if (statistics.empty()) co_await OfferDeviceSaves();
        // With an empty name this returns false at once, so after OfferDeviceSaves only the run is
        // left to settle.
        const bool isFromCloud = co_await SettleStatistics(statistics);
        co_await SettleRun(co_await FindRun());
        if (isFromCloud) co_await SettleCurrency(statistics);
    } catch (const std::exception& error) {
        Log::Warning("The cloud's saves: {0}", error.what());
    }
    Log::Message("处理#币存档完成");
}

Task<> LoginGameSaves::TakeAll() {
    // Uses Find instead of FindNewer, so versions aren't compared. Statistics that exist but can't
    // be taken end it before the currency; if the cloud has none, the currency is still tried.
    // Exceptions go to the caller, unlike in Settle.
    const std::string statistics = co_await LatestStatistics();
    if (!statistics.empty() &&
        !co_await TakeStatistics(co_await Find(statistics, SettingDataKey::UserGameSaveLocalVersion,
                                               SaveManager::GameSave_Single.GetDefaultfilePattern())))
        co_return;  // the currency goes with them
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
    co_return Copy{name, SaveManager::KeyOf(versionKey), localName, remote.address, remote.version};
}

Task<std::optional<LoginGameSaves::Copy>> LoginGameSaves::FindNewer(std::string name, const char* versionKey,
                                                                    std::string localName) {
    const Copy copy = co_await Find(name, versionKey, localName);
    // "V0" stands for a version never recorded on this device.
    const std::string local = PlayerPrefs::GetString(copy.versionKey, "V0");
    Log::Message("比较{0}版本号：localVersion={1} remoteVersion={2}", copy.name, local, copy.version);
    // Only a negative result yields the copy; callers take nullopt to mean that there is nothing
    // to do.
    if (GameSaveService::CompareVersion(local, copy.version) < 0) co_return copy;
    co_return std::nullopt;
}

template <class T>
Task<bool> LoginGameSaves::Take(Copy copy) {
    // Stays false unless the callback reports a replacement. The version is accepted only then:
    // recorded after a failure, it would keep FindNewer from offering the copy again.
    bool isTaken = false;
    co_await Service().ReplaceLocalGameSaveFile(copy.address, copy.localName, SaveManager::IsSaveOf<T>,
                                                [&isTaken](bool isReplaced) { isTaken = isReplaced; });
    if (isTaken) Accept(copy);
    co_return isTaken;
}

// Touches no save file. It is also called for copies that were turned down, to keep them from
// being offered at each login.
void LoginGameSaves::Accept(const Copy& copy) { GameSaveService::Know(copy.versionKey, copy.version); }

// --- What the account has achieved ---

// One copy a day, by the day of the device: only the service's clock tells which is the newest.
Task<std::string> LoginGameSaves::LatestStatistics() {
    std::string latest;
    // Below any real time, so the first match is taken. With times 100, 300 and 200 the second
    // save wins; of two equal times the earlier in the list stays. Without a match the name is
    // empty.
    int64_t created = -1;
    for (const SDKGameSaveData& save : co_await Service().QueryRemoteGameSaveForAll()) {
        if (!save.GameSave.Name.starts_with("GameSave20240524_") || save.GameSave.CreatedAt <= created) continue;
        latest = save.GameSave.Name;
        created = save.GameSave.CreatedAt;
    }
    co_return latest;
}

static std::string Describe(const std::optional<CloudSaveInfo>& save) {
    if (!save) return TextOf("#CLOUD_SAVE_11");
    // The play time comes as text in seconds: "5400" gives 90 minutes, "59" gives 0.
    const int minutes = static_cast<int>(std::atof(save->gameTime.c_str()) / 60);
    return Format(
        "{0}, {1} {2}, {3}", DateTime::FromUnix(std::atoll(save->saveTime.c_str()), true).ToText("%Y/%m/%d %H:%M"),
        TextOf("#CLOUD_SAVE_6"), save->metaCurrencyNum, Format(fmt::runtime(TextOf("#CLOUD_SAVE_12")), minutes));
}

// The question, and what he chooses from.
static std::string ChoiceText(const char* key, const std::string& here, const std::string& inCloud) {
    return Format("{0}\n\n{1}: {2}\n{3}: {4}", TextOf(key), TextOf("#CLOUD_SAVE_4"), here, TextOf("#CLOUD_SAVE_5"),
                  inCloud);
}

// True only if the cloud's statistics have replaced the local ones; Settle then lets the currency
// follow. No name, nothing newer, a refusal and a failed download all give false.
Task<bool> LoginGameSaves::SettleStatistics(std::string name) {
    if (name.empty()) co_return false;
    const std::optional<Copy> copy = co_await FindNewer(name, SettingDataKey::UserGameSaveLocalVersion,
                                                        SaveManager::GameSave_Single.GetDefaultfilePattern());
    if (!copy) co_return false;
    const std::optional<CloudSaveInfo> inCloud = co_await CloudSavePanel::RemoteInfo();
    // A newer copy is known to exist here, so missing details are shown as "?" and not with the
    // text that Describe has for no save.
    if (!co_await Ask(ChoiceText("#T_NEW_WINDOW_TIPS_22", Describe(CloudSavePanel::LocalInfo()),
                                 inCloud ? Describe(inCloud) : "?"))) {
        // The local one has replaced it, and is the newer one for other devices.
        if (Files::Exists(Service().GetLocalGameSaveFilePath(copy->localName))) Accept(*copy);
        // If there was no local file, the version wasn't accepted, and the same copy is offered
        // again next time.
        co_return false;
    }
    co_return co_await TakeStatistics(*copy);
}

Task<bool> LoginGameSaves::TakeStatistics(Copy copy) {
    const bool isTaken = co_await Take<Ref<GameStatsManager>>(copy);
    // Only after a replacement: when the download fails, the loaded statistics still match the
    // file.
    if (isTaken) GameStatsManager::LetGo();
    Tell(isTaken ? "#T_NEW_FLY_TIPS_36" : "#T_NEW_FLY_TIPS_37");
    co_return isTaken;
}

Task<bool> LoginGameSaves::Ask(std::string question) {
    // Both buttons hold a copy of the source and complete the same task. The coroutine sleeps
    // until then, and pause lives as long as it does.
    TaskSource<bool> answer;
    const WaitingBreak pause;
    UIExtension::OpenCommonConfirmWindow(
        GameEntry::UI(), TextOf("#T_NEW_WINDOW_TIPS_7"), question, [answer] { answer.SetResult(true); },
        [answer] { answer.SetResult(false); });
    co_return co_await answer.GetTask();
}

// Where the player was without an account: as a guest, or without the service. The one played longer counts.
static std::string FolderWithoutAccount(const std::string& statistics) {
    std::string longest;
    // Starts at -1 so that a save with 0 minutes still counts. With 30 minutes as guest and 45
    // without the service, the second folder is returned; at equal times the guest's stays, being
    // first.
    int minutes = -1;
    for (const std::string& player : {ServiceLogins::Load().guest, PlayerService::DeviceAccount()}) {
        const std::string folder = Files::PersistentFolder() + "/" + player + "/";
        std::string text;
        // The current player's own folder is left out, since its saves would be copied onto
        // themselves.
        if (player.empty() || player == PlayerService::SelfPlayerObjectId() || !Files::Exists(folder + statistics) ||
            !Files::Read(folder + statistics, text))
            continue;
        const auto stats = SaveManager::Read<Ref<GameStatsManager>>(text);
        if (!stats || (*stats)->PlaytimeMin() <= minutes) continue;
        minutes = (*stats)->PlaytimeMin();
        longest = folder;
    }
    return longest;
}

// A new account may go on there.
Task<> LoginGameSaves::OfferDeviceSaves() {
    const std::string statistics = SaveManager::GameSave_Single.GetDefaultfilePattern();
    // Statistics already present under this account rule out the offer, before any question is
    // asked.
    if (Files::Exists(Service().GetLocalGameSaveFilePath(statistics))) co_return;
    const std::string before = FolderWithoutAccount(statistics);
    if (before.empty() || !co_await Ask(TextOf("#T_TAKE_SAVES_ALONG"))) co_return;
    for (const auto* kind : {&SaveManager::GameSave_Single, &SaveManager::GameSave_Multi, &SaveManager::OptionsSave,
                             &SaveManager::MetaCurrencyOverride, &SaveManager::MidGameSave}) {
        const std::string file = kind->GetDefaultfilePattern();
        // Kinds that the old folder lacks are skipped.
        if (Files::Exists(before + file)) Files::Copy(before + file, Service().GetLocalGameSaveFilePath(file));
    }
}

// --- The run that was interrupted ---

static std::string Describe(const MidGameSaveData& run) {
    // Reads playerOneData unchecked, as IsContinued does, so both need a run that came through
    // RunWithPlayers.
    return Format("{0}, {1}", StringTableManager::GetPlayerName(run.playerOneData->CharacterIdentity),
                  Format(fmt::runtime(TextOf("#T_NUMBER_LEVEL")), RunFloor::Of(run.levelSaved).Depth()));
}

// The same run, as another device has played on with it.
static bool IsContinued(const MidGameSaveData& here, const MidGameSaveData& inCloud) {
    // With the same seed, 5 rooms here and 8 in the cloud mean that the run went on elsewhere.
    // With 8 here and 5 there it is false, and the player gets asked. Equal counts pass as
    // continued.
    return here.randomSeed == inCloud.randomSeed &&
           here.playerOneData->NumRoomsCleared <= inCloud.playerOneData->NumRoomsCleared;
}

// An unreadable save, a null one and one without its players all become nullptr, so callers have a
// single case to check.
static Ref<MidGameSaveData> RunWithPlayers(const std::optional<Ref<MidGameSaveData>>& run) {
    return run && *run && (*run)->HasItsPlayers() ? *run : nullptr;
}

static std::string KnownRun() {
    return PlayerPrefs::GetString(SaveManager::KeyOf(SettingDataKey::BattleGameSaveLocalVersion), "V0");
}

// Changes nothing here; a cloud that doesn't answer has nothing.
Task<LoginGameSaves::RunInCloud> LoginGameSaves::FindRun() {
    RunInCloud found;
    try {
        // Goes first, so that the list fetched next can already reflect what this device reports.
        co_await EndedRuns::TellCloud();
        found.all = co_await Service().QueryRemoteGameSaveForAll();
        // Each result is stored in found as it arrives: if this query throws, the list in all is
        // kept and SettleRun can still drop a run that has ended.
        found.newer = co_await FindNewer(GameSaveService::SavedRun, SettingDataKey::BattleGameSaveLocalVersion,
                                         SaveManager::MidGameSave.GetDefaultfilePattern());
        if (found.newer)
            co_await Service().DownloadFile(found.newer->address,
                                            [&found](bool, const std::string& content) { found.content = content; });
    } catch (const std::exception& error) {
        Log::Warning("The cloud's saves: {0}", error.what());
    }
    co_return found;
}

// Which of the account's runs have ended elsewhere, is known; of two others the player says which goes on.
Task<> LoginGameSaves::SettleRun(RunInCloud found) {
    Ref<MidGameSaveData> saved;
    SaveManager::Load(SaveManager::MidGameSave, saved);
    Ref<MidGameSaveData> here = RunWithPlayers(saved);
    // A local run that has ended elsewhere is deleted even if the cloud has no newer one. Clearing
    // here then spares the player a question about it.
    if (here && EndedRuns::Contains(found.all, here->randomSeed, KnownRun())) {
        SaveManager::DeleteCurrentSlotMidGameSave();
        here = nullptr;
    }
    if (!found.newer) co_return;
    const Ref<MidGameSaveData> inCloud = RunWithPlayers(SaveManager::Read<Ref<MidGameSaveData>>(found.content));
    // Returns without accepting the version, so the cloud's run counts as newer again next time.
    if (!inCloud) co_return Log::Message("更新战斗存档失败");
    const bool hasEnded = EndedRuns::Contains(found.all, inCloud->randomSeed, found.newer->version);
    // The question comes last and only when it is needed: not for an ended run, not without a run
    // here, and not when the cloud merely continues the local one.
    const bool isTaken = !hasEnded && (!here || IsContinued(*here, *inCloud) ||
                                       co_await Ask(ChoiceText("#T_TWO_RUNS", Describe(*here), Describe(*inCloud))));
    // After a failed write the version isn't accepted, and the run can be fetched again. A run
    // that has ended or was refused isn't written, but its version is accepted below.
    if (isTaken && !TwinFile::Write(Service().GetLocalGameSaveFilePath(found.newer->localName), found.content))
        co_return Log::Message("更新战斗存档失败");
    Accept(*found.newer);  // else the one here replaces it with its next step
}

Task<> LoginGameSaves::SettleRunSoon() {
    static constexpr float kPatience = 2;
    // FindRun changes no save here, so it can be given up after two seconds without leaving
    // anything half done.
    const Task<RunInCloud> search = FindRun();
    const float end = Time::UnscaledTime() + kPatience;
    while (!search.IsCompleted() && Time::UnscaledTime() < end) co_await NextFrame();
    // FindRun catches its own exceptions; a finished search therefore has a result, if perhaps an
    // empty one.
    if (search.IsCompleted()) co_await SettleRun(search.Result());
}

// --- The currency ---

Task<> LoginGameSaves::SettleCurrency(std::string statisticsName) {
    const std::optional<Copy> copy = co_await FindNewer(kCurrency, SettingDataKey::UserMetaCurrencyLocalVersion,
                                                        SaveManager::MetaCurrencyOverride.GetDefaultfilePattern());
    if (copy) co_await TakeCurrency(*copy, statisticsName);
}

Task<> LoginGameSaves::TakeCurrency(Copy copy, std::string statisticsName) {
    // The whole file is tried first. Only if that fails does the amount noted beside the
    // statistics help out, and without a statistics name there is none to look for.
    if (co_await Take<int>(copy)) co_return Tell("#T_NEW_FLY_TIPS_36");
    Log::Message("#币云存档覆盖本地存档失败,尝试使用简略信息或本地#币");
    if (!statisticsName.empty()) co_await TakeLargerCurrency(statisticsName);
}

Task<> LoginGameSaves::TakeLargerCurrency(std::string statisticsName) {
    const GameSaveService::RemoteSave remote = co_await Service().QueryRemoteGameSave("Info_" + statisticsName);
    std::string text;
    co_await Service().DownloadFile(remote.address, [&text](bool, const std::string& content) { text = content; });
    // No text means that the download brought nothing; the local currency stays, as it does when
    // the JSON can't be read.
    if (text.empty()) co_return;
    CloudSaveInfo info;
    try {
        ReadJson(text, info);
    } catch (const DataError& error) {
        co_return Log::Warning("{0}", error.text);
    }
    int local = 0;
    SaveManager::Load(SaveManager::MetaCurrencyOverride, local);
    // Nothing is lost either way: 120 here and 300 in the cloud give 300, while 400 here stays
    // 400. The cloud file's version isn't accepted, since its content was never taken.
    const int larger = std::max(local, info.metaCurrencyNum);
    const bool isSaved =
        SaveManager::Save(larger, SaveManager::MetaCurrencyOverride, GameStatsManager::Instance()->PlaytimeMin());
    Log::Message("local#币:{0},remote#币{1} 写 #币  {2}, isSuc={3}", local, info.metaCurrencyNum, larger, isSaved);
}
