#pragma once
#include "core/SingletonBase.h"
#include "engine/content/Files.h"
#include "engine/scene/Task.h"

struct CloudSaveInfo;
struct SDKGameSaveData;

// The account's save files on this device and in the cloud, where each slot has its own: the copies that are asked for,
// made and deleted here are those of the current one. Which of the two counts is decided elsewhere.
class GameSaveService : public SingletonBase<GameSaveService> {
public:
    // Of the account; the other ones are copies on their way to the cloud. Missing folders are made.
    std::string GetLocalGameSaveFilePath(const std::string& name) const;
    std::string GetLocalCloudTempFilePath(const std::string& name) const;
    // For a new picture of the screen.
    std::string GetSaveFilePath() const;

    // Makes the copy of a save that goes to the cloud next, and writes what is shown of it there.
    FileResult StageForCloud(const std::string& name) const;
    FileResult StageInfo(const CloudSaveInfo& info) const;
    // From that copy; with isGameSave also what is shown of it. Fails with the reason when the cloud refuses.
    Task<> CreateRemoteGameSave(std::string saveName, std::string version, std::string locaSaveName, bool isGameSave);
    struct RemoteSave {
        std::string version = "V0";
        std::string address;
    };
    // The newest one of that name.
    Task<RemoteSave> QueryRemoteGameSave(std::string saveName);
    Task<std::vector<SDKGameSaveData>> QueryRemoteGameSaveForAll();
    Task<bool> DeleteRemoteGameSave(std::string saveName);
    Task<> DownloadFile(std::string remoteFileUrl,
                        std::function<void(bool isDownloaded, const std::string& content)> overCallback);
    // Only with a content that passes the test.
    Task<> ReplaceLocalGameSaveFile(std::string remoteFileUrl, std::string saveName,
                                    std::function<bool(const std::string& content)> isValid,
                                    std::function<void(bool isReplaced)> overCallback);

    // Versions are written as V7: -1, 0 or 1, and 1 when one is none.
    static int CompareVersion(std::string_view version1, std::string_view version2);
    // Of the next copy. The count only grows, whichever device goes on and whatever has been deleted: all copies whose
    // names begin alike up to their first underscore share it.
    static std::string NextVersion(const std::vector<SDKGameSaveData>& copies, const std::string& saveName,
                                   std::string_view known);
    // The local file goes on from this version.
    static void Know(const std::string& versionKey, const std::string& version);

    static constexpr const char* SavedRun = "ActiveA_20240524.game";  // its name in the cloud
};
