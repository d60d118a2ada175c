/*
 * Moves save files between the account's folder on this device, a staging folder and the cloud. An
 * upload is staged first, with StageForCloud for the save and StageInfo for its description, and
 * CreateRemoteGameSave then sends those copies. Names in the cloud carry the current slot's
 * prefix, which is added and removed here, so callers use plain names. A download replaces the
 * local file only when the caller's test accepts its content.
 */
#include "online/GameSaveService.h"

#include <charconv>
#include <filesystem>

#include "engine/content/TwinFile.h"
#include "engine/core/JsonRecords.h"
#include "engine/platform/DateTime.h"
#include "engine/web/WebRequest.h"
#include "net/PlayerService.h"
#include "online/CloudSavePanel.h"
#include "online/SDKEntry.h"
#include "run/GameManager.h"
#include "run/PlayerPrefs.h"
#include "run/SaveManager.h"

namespace {
constexpr const char* kInfo = "TempCloudSaveInfo";  // what is shown of the copy that goes to the cloud next

// The first slot's copies have the names that all had when there was no other.
std::string PrefixOfSlot() {
    using enum SaveManager::SaveSlot;
    // A slot name of one letter makes a prefix of six characters, on which IsOfSlot counts. With a
    // longer one, its copies would pass for those of the first slot.
    return SaveManager::CurrentSaveSlot == A ? "" : Format("Slot{0}_", ToText(SaveManager::CurrentSaveSlot));
}

bool IsOfSlot(const std::string& name, const std::string& prefix) {
    constexpr size_t kLength = 6;
    // The first slot has no prefix to look for, so it owns whatever doesn't look like another
    // slot's. The length is tested before the sixth character is read: "Slots" is too short and
    // belongs to the first slot.
    const bool isOfFirst = !name.starts_with("Slot") || name.size() < kLength || name[kLength - 1] != '_';
    return prefix.empty() ? isOfFirst : name.starts_with(prefix);
}

std::string InFolder(const std::string& folder, const std::string& name) {
    if (!Files::Exists(folder)) Files::MakeFolder(folder);
    return folder + "/" + name;
}
}  // namespace

// --- On this device ---

std::string GameSaveService::GetLocalGameSaveFilePath(const std::string& name) const {
    std::string account = PlayerService::SelfPlayerObjectId();
    return InFolder(account.empty() ? Files::PersistentFolder() : Files::PersistentFolder() + "/" + account, name);
}

std::string GameSaveService::GetLocalCloudTempFilePath(const std::string& name) const {
    // The path holds neither account nor slot, so a save has to be staged again after either has
    // changed and before it is sent.
    return InFolder(Files::PersistentFolder() + "/CloudTempSave", name);
}

// Among the device's other pictures, where it has a folder of them.
std::string GameSaveService::GetSaveFilePath() const {
    std::string storage = Files::PersistentFolder();
    size_t ownFolder = storage.find("Android");
    // On Android the app's folder lies below one named Android, and the cut leads to the shared
    // storage above it: /storage/emulated/0/Android/data becomes /storage/emulated/0/. The slash
    // is still there, so only the other branch adds one.
    storage = ownFolder == std::string::npos ? storage + "/" : storage.substr(0, ownFolder);
    std::error_code error;
    // With an error code this doesn't throw, so a path is returned even when the folder couldn't
    // be made.
    std::filesystem::create_directories(storage + "DCIM/Screenshots", error);
    DateTime now = DateTime::Now();
    return Format("{0}DCIM/Screenshots/TMR_Screenshot_{1}{2}{3}{4}{5}{6}.png", storage, now.year, now.month, now.day,
                  now.hour, now.minute, now.second);
}

// --- In the cloud ---

FileResult GameSaveService::StageForCloud(const std::string& name) const {
    return Files::Copy(GetLocalGameSaveFilePath(name), GetLocalCloudTempFilePath(name));
}

// The name is the same for all saves. Before each upload with isGameSave the info has to be staged
// anew, or the previous one goes along.
FileResult GameSaveService::StageInfo(const CloudSaveInfo& info) const {
    return Files::Write(GetLocalCloudTempFilePath(kInfo), WriteJson(info));
}

Task<> GameSaveService::CreateRemoteGameSave(std::string saveName, std::string version, std::string locaSaveName,
                                             bool isGameSave) {
    // Taken before the first wait, so that the save and its info get the same prefix even if the
    // slot changes meanwhile.
    const std::string slot = PrefixOfSlot();
    co_await SDKEntry::CreateGameSave(slot + saveName, version, GetLocalCloudTempFilePath(locaSaveName));
    if (isGameSave)
        co_await SDKEntry::CreateGameSave(slot + "Info_" + saveName, version, GetLocalCloudTempFilePath(kInfo));
    Log::Message("远端游戏文件保存成功！saveName={0} version={1}", saveName, version);
}

Task<GameSaveService::RemoteSave> GameSaveService::QueryRemoteGameSave(std::string saveName) {
    RemoteSave found;
    // Lower than a time of 0, so that such a copy still counts. Of two copies with equal times the
    // first one stays.
    int64_t newest = -1;
    for (const SDKGameSaveData& save : co_await QueryRemoteGameSaveForAll()) {
        if (save.GameSave.Name != saveName || save.GameSave.CreatedAt <= newest) continue;
        newest = save.GameSave.CreatedAt;
        found.address = save.GameSave.FileAddress;
        // The summary holds the version. A copy without one counts as V0, as does a name that
        // isn't found, but only the latter leaves the address empty.
        found.version = save.GameSave.Summary.empty() ? "V0" : save.GameSave.Summary;
    }
    co_return found;
}

Task<std::vector<SDKGameSaveData>> GameSaveService::QueryRemoteGameSaveForAll() {
    const std::string slot = PrefixOfSlot();
    std::vector<SDKGameSaveData> saves = co_await SDKEntry::GetGameSaveDataForAll();
    std::erase_if(saves, [&](const SDKGameSaveData& save) { return !IsOfSlot(save.GameSave.Name, slot); });
    // Has to follow the filter, which needs the prefix. For the first slot nothing is cut.
    for (SDKGameSaveData& save : saves) save.GameSave.Name.erase(0, slot.size());
    co_return saves;
}

Task<bool> GameSaveService::DeleteRemoteGameSave(std::string saveName) {
    // The full name is needed here, as this request doesn't pass through the filter above. A copy
    // that isn't found also ends in true.
    std::optional<SDKGameSaveData> save = co_await SDKEntry::GetGameSaveData(PrefixOfSlot() + saveName);
    if (save) co_await SDKEntry::DeleteGameSave(*save);
    co_return true;
}

// --- From there to here ---

Task<> GameSaveService::DownloadFile(std::string remoteFileUrl,
                                     std::function<void(bool isDownloaded, const std::string& content)> overCallback) {
    // The parameters are taken by value because the caller's strings may be gone by the time the
    // request is answered.
    Ref<WebRequest> request = WebRequest::Get(remoteFileUrl);
    co_await request->Send();
    bool isDownloaded = request->Result() == WebResult::Success;
    if (overCallback) overCallback(isDownloaded, isDownloaded ? request->Text() : "");
}

Task<> GameSaveService::ReplaceLocalGameSaveFile(std::string remoteFileUrl, std::string saveName,
                                                 std::function<bool(const std::string& content)> isValid,
                                                 std::function<void(bool isReplaced)> overCallback) {
    // The lambda outlives this call, so it holds copies of the names and callbacks. The service
    // itself isn't copied and has to exist until the download ends.
    return DownloadFile(remoteFileUrl, [=, this](bool isDownloaded, const std::string& content) {
        // The test is asked only about a content that has arrived. The logged steps tell the
        // outcomes apart: 1 no download, 3 content refused, 4 not written, 5 replaced.
        bool isReplaced = isDownloaded && isValid(content);
        if (!isDownloaded) {
            Log::Message("云存档覆盖流程1");
        } else if (!isReplaced) {
            Log::Warning("解析云存档游戏数据错误{0}", saveName);
            Log::Message("云存档覆盖流程3");
        } else {
            FileResult result = TwinFile::Write(GetLocalGameSaveFilePath(saveName), content);
            isReplaced = static_cast<bool>(result);
            if (!result) Log::Warning("替换临时文件到本地文件报错！e:{0}", result.Reason());
            Log::Message("云存档覆盖流程{0}", isReplaced ? 5 : 4);
        }
        if (overCallback) overCallback(isReplaced);
    });
}

// Nothing when it is none.
static std::optional<int> NumberOf(std::string_view version) {
    int number = 0;
    if (!version.starts_with('V')) return std::nullopt;
    const char* end = version.data() + version.size();
    const auto [place, error] = std::from_chars(version.data() + 1, end, number);
    // The whole rest has to be a number that fits an int: V7 gives 7, while V, 7 and V7a give
    // nothing.
    return error == std::errc() && place == end ? std::optional(number) : std::nullopt;
}

int GameSaveService::CompareVersion(std::string_view version1, std::string_view version2) {
    const std::optional<int> first = NumberOf(version1), second = NumberOf(version2);
    if (!first || !second) return 1;
    // Compared as numbers, because as text V10 would come before V9. The last comparison yields 1
    // or 0.
    return *first < *second ? -1 : *first > *second;
}

std::string GameSaveService::NextVersion(const std::vector<SDKGameSaveData>& copies, const std::string& saveName,
                                         std::string_view known) {
    // ActiveA_20240524.game gives ActiveA. A name without an underscore is used whole.
    const std::string kind = saveName.substr(0, saveName.find('_'));
    int newest = NumberOf(known).value_or(0);
    // The names are expected without the slot's prefix, as QueryRemoteGameSaveForAll returns them;
    // with it, none would match in the other slots.
    for (const SDKGameSaveData& copy : copies)
        if (copy.GameSave.Name.starts_with(kind))
            newest = std::max(newest, NumberOf(copy.GameSave.Summary).value_or(0));
    // With V4 known and copies of V6 and V2, the next is V7. With nothing known and no copies it
    // is V1.
    return Format("V{0}", newest + 1);
}

void GameSaveService::Know(const std::string& versionKey, const std::string& version) {
    // Saved at once, since after a restart the local file would otherwise seem to go on from an
    // older version.
    PlayerPrefs::SetString(versionKey, version);
    PlayerPrefs::Save();
}
