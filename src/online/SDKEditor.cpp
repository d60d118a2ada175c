/*
 * Stands in for the platform by writing each call to the log and reporting success straight away
 * where there is a callback to call. Nothing is sent or stored, and no failure callback is used.
 * Callbacks run before the method returns, so callers must be ready for them when they call.
 */
#include "online/SDKEditor.h"

// The leading :: is needed: inside the class, Log means this method.
void SDKEditor::Log(const std::string& msg) { ::Log::Message("SDKEditor =>{0}", msg); }

void SDKEditor::Init(std::function<void(bool isReady, const std::string& message)> callback) {
    Log("调用SDK初始化！");
    if (callback) callback(true, "初始化SDK成功！");
}

void SDKEditor::AutoLogin(SDKLoginSuccessCallback successCallback, SDKLoginFailCallback) {
    Log("调用自动登录！");
    // Success comes with a null user, so the callback must not read the user without a check.
    if (successCallback) successCallback(nullptr);
}

void SDKEditor::Login(SDKLoginType type, SDKLoginSuccessCallback successCallback, SDKLoginFailCallback) {
    Log("调用登录！type=" + ToText(type));
    if (successCallback) successCallback(nullptr);
}

void SDKEditor::Logout() { Log("调用SDK登出！"); }

// The callback is dropped, so no change of status is ever reported, not even after Logout.
void SDKEditor::AddUserStatusChangeCallback(std::function<void(SDKUserStatus status, const std::string& message)>) {
    Log("添加用户状态改变回调！");
}

void SDKEditor::AntiAddictionInit(std::function<void()> successCallback,
                                  std::function<void(const SDKAntiAddictionInitFailResponse*)>) {
    Log("调用防沉迷初始化！");
    if (successCallback) successCallback();
}

void SDKEditor::AntiAddictionStartup(const std::string&) { Log("调用防沉迷认证！"); }
void SDKEditor::AntiAddictionEnterGame() { Log("调用防沉迷开启上报时长！"); }
void SDKEditor::AntiAddictionLogout() { Log("调用防沉迷登出！"); }

void SDKEditor::AchievementInit() { Log("调用成就初始化！"); }
void SDKEditor::AchievementInitData() { Log("调用成就初始化数据！"); }
void SDKEditor::AchievementShowAchievementPage() { Log("调用成就显示面板！"); }
void SDKEditor::BillboardInit() { Log("调用公告初始化!"); }

void SDKEditor::BillboardOpen(std::function<void(const SDKBillboardOpenResponse*)> callback) {
    Log("调用打开公告面板！");
    // Null stands for an opened board without a response.
    if (callback) callback(nullptr);
}

Task<> SDKEditor::CreateGameSave(std::string name, std::string summary, std::string localFilePath) {
    // Only the path is logged; the file itself isn't read.
    Log(Format("调用创建云存档！name={0} summary={1} localFilePath={2}", name, summary, localFilePath));
    co_return;
}

Task<std::optional<SDKGameSaveData>> SDKEditor::GetGameSaveData(std::string name) {
    Log("调用获取云存档！name=" + name);
    // Nothing was kept by CreateGameSave, so a save is never found, even under a name just used.
    co_return std::nullopt;
}

Task<> SDKEditor::DeleteGameSave(SDKGameSaveData) {
    Log("调用删除云存档！");
    co_return;
}

Task<> SDKEditor::FriendsSetRichPresence(std::string key, std::string value) {
    Log(Format("调用设置富信息！key={0} value={1}", key, value));
    co_return;
}

Task<> SDKEditor::UpdateScore(std::string, double) {
    Log("调用UpdateScore！");
    co_return;
}
