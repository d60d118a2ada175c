/*
 * Replaces the callback-driven services with ones that succeed at once, so the game's start and
 * login run through without a platform. Services that aren't overridden, such as friend lists,
 * messages and text checks, keep the empty answers of SDKBase, and OpenURL still opens the page.
 */
#pragma once
#include "online/SDKBase.h"

// For devices without the publisher's platform: whoever logs in is let in at once, and plays with what is stored here.
class SDKEditor : public SDKBase {
public:
    void Init(std::function<void(bool isReady, const std::string& message)> callback) override;
    // Neither login ever calls failCallback; both report success with a null user.
    void AutoLogin(SDKLoginSuccessCallback successCallback, SDKLoginFailCallback failCallback) override;
    void Login(SDKLoginType type, SDKLoginSuccessCallback successCallback, SDKLoginFailCallback failCallback) override;
    void Logout() override;
    void AddUserStatusChangeCallback(
        std::function<void(SDKUserStatus status, const std::string& message)> callback) override;

    void AntiAddictionInit(std::function<void()> successCallback,
                           std::function<void(const SDKAntiAddictionInitFailResponse*)> failCallback) override;
    void AntiAddictionStartup(const std::string& userId) override;
    void AntiAddictionEnterGame() override;
    void AntiAddictionLogout() override;

    void AchievementInit() override;
    void AchievementInitData() override;
    void AchievementShowAchievementPage() override;
    void BillboardInit() override;
    void BillboardOpen(std::function<void(const SDKBillboardOpenResponse*)> callback) override;

    // These only leave a trace in the log; their results are the same as the base's.
    Task<> CreateGameSave(std::string name, std::string summary, std::string localFilePath) override;
    Task<std::optional<SDKGameSaveData>> GetGameSaveData(std::string name) override;
    Task<> DeleteGameSave(SDKGameSaveData gameSaveData) override;
    Task<> FriendsSetRichPresence(std::string key, std::string value) override;
    Task<> UpdateScore(std::string key, double value) override;

private:
    // Hides the global Log within the class, which must be written ::Log here.
    static void Log(const std::string& msg);
};
