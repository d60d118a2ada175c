#include "online/GameSaveService.h"

#include "online/SDKRecords.h"

void GameSaveService::Init() { NotBuiltYet(); }
std::string GameSaveService::GetLocalGameSaveFilePath(const std::string& name) const { return NotBuiltYet(); }
std::string GameSaveService::GetLocalCloudTempFilePath(const std::string& name) const { return NotBuiltYet(); }
std::string GameSaveService::GetSaveFilePath() const { return NotBuiltYet(); }
Task<> GameSaveService::CreateRemoteGameSave(std::string saveName, std::string version, std::string locaSaveName,
                                             bool isGameSave) {
    return NotBuiltYet();
}
Task<GameSaveService::RemoteSave> GameSaveService::QueryRemoteGameSave(std::string saveName) { return NotBuiltYet(); }
Task<std::vector<SDKGameSaveData>> GameSaveService::QueryRemoteGameSaveForAll() { return NotBuiltYet(); }
Task<bool> GameSaveService::DeleteRemoteGameSave(std::string saveName) { return NotBuiltYet(); }
Task<> GameSaveService::DownloadFile(std::string remoteFileUrl,
                                     std::function<void(bool isDownloaded, const std::string& content)> overCallback) {
    return NotBuiltYet();
}
Task<> GameSaveService::ReplaceLocalGameSaveFile(std::string remoteFileUrl, std::string saveName,
                                                 std::function<bool(const std::string& content)> isValid,
                                                 std::function<void(bool isReplaced)> overCallback) {
    return NotBuiltYet();
}
int GameSaveService::CompareVersion(std::string_view version1, std::string_view version2) { return NotBuiltYet(); }
