#include "online/GameSaveService.h"

#include <charconv>
#include <filesystem>

#include "engine/content/JsonRecords.h"
#include "engine/content/TwinFile.h"
#include "engine/net/WebRequest.h"
#include "engine/platform/DateTime.h"
#include "online/CloudSavePanel.h"
#include "online/PlayerService.h"
#include "online/SDKEntry.h"
#include "run/GameManager.h"

namespace {
constexpr const char* kInfo = "TempCloudSaveInfo";  // what is shown of the copy that goes to the cloud next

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
    return InFolder(Files::PersistentFolder() + "/CloudTempSave", name);
}

std::string GameSaveService::DeviceAccount() { return Format("Device{0}", GameManager::GetHashByComputerID()); }

// Among the device's other pictures, where it has a folder of them.
std::string GameSaveService::GetSaveFilePath() const {
    std::string storage = Files::PersistentFolder();
    size_t ownFolder = storage.find("Android");
    storage = ownFolder == std::string::npos ? storage + "/" : storage.substr(0, ownFolder);
    std::error_code error;
    std::filesystem::create_directories(storage + "DCIM/Screenshots", error);
    DateTime now = DateTime::Now();
    return Format("{0}DCIM/Screenshots/TMR_Screenshot_{1}{2}{3}{4}{5}{6}.png", storage, now.year, now.month, now.day,
                  now.hour, now.minute, now.second);
}

// --- In the cloud ---

FileResult GameSaveService::StageForCloud(const std::string& name) const {
    return Files::Copy(GetLocalGameSaveFilePath(name), GetLocalCloudTempFilePath(name));
}

FileResult GameSaveService::StageInfo(const CloudSaveInfo& info) const {
    return Files::Write(GetLocalCloudTempFilePath(kInfo), WriteJson(info));
}

Task<bool> GameSaveService::CreateRemoteGameSave(std::string saveName, std::string version, std::string locaSaveName,
                                                 bool isGameSave) {
    try {
        co_await SDKEntry::CreateGameSave(saveName, version, GetLocalCloudTempFilePath(locaSaveName));
        if (isGameSave)
            co_await SDKEntry::CreateGameSave("Info_" + saveName, version, GetLocalCloudTempFilePath(kInfo));
        Log::Message("远端游戏文件保存成功！saveName={0} version={1}", saveName, version);
        co_return true;
    } catch (...) {
        Log::Message("同步频率太高了:{0}", saveName);
        co_return false;
    }
}

Task<GameSaveService::RemoteSave> GameSaveService::QueryRemoteGameSave(std::string saveName) {
    RemoteSave found;
    std::optional<SDKGameSaveData> save = co_await SDKEntry::GetGameSaveData(saveName);
    if (save && !save->GameSave.Summary.empty()) found.version = save->GameSave.Summary;
    if (save) found.address = save->GameSave.FileAddress;
    co_return found;
}

Task<std::vector<SDKGameSaveData>> GameSaveService::QueryRemoteGameSaveForAll() {
    return SDKEntry::GetGameSaveDataForAll();
}

Task<bool> GameSaveService::DeleteRemoteGameSave(std::string saveName) {
    std::optional<SDKGameSaveData> save = co_await SDKEntry::GetGameSaveData(saveName);
    if (save) co_await SDKEntry::DeleteGameSave(*save);
    co_return true;
}

// --- From there to here ---

Task<> GameSaveService::DownloadFile(std::string remoteFileUrl,
                                     std::function<void(bool isDownloaded, const std::string& content)> overCallback) {
    Ref<WebRequest> request = WebRequest::Get(remoteFileUrl);
    co_await request->Send();
    bool isDownloaded = request->Result() == WebResult::Success;
    if (overCallback) overCallback(isDownloaded, isDownloaded ? request->Text() : "");
}

Task<> GameSaveService::ReplaceLocalGameSaveFile(std::string remoteFileUrl, std::string saveName,
                                                 std::function<bool(const std::string& content)> isValid,
                                                 std::function<void(bool isReplaced)> overCallback) {
    return DownloadFile(remoteFileUrl, [=, this](bool isDownloaded, const std::string& content) {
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

std::string GameSaveService::VersionKeyOf(const char* key) { return PlayerService::SelfPlayerObjectId() + key; }

int GameSaveService::CompareVersion(std::string_view version1, std::string_view version2) {
    int numbers[2];
    for (int i = 0; i < 2; ++i) {
        std::string_view version = i == 0 ? version1 : version2;
        if (!version.starts_with('V')) return 1;
        const char* end = version.data() + version.size();
        auto [place, error] = std::from_chars(version.data() + 1, end, numbers[i]);
        if (error != std::errc() || place != end) return 1;
    }
    return numbers[0] < numbers[1] ? -1 : numbers[0] > numbers[1];
}
