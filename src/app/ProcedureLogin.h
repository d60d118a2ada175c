#pragma once
#include "app/ProcedureCoreBase.h"
#include "core/WaitingSign.h"
#include "online/SDKRecords.h"

// Logs the player in, on the platform or as a guest, and settles which saves hold, those here or those in the cloud.
class ProcedureLogin : public ProcedureCoreBase {
public:
    std::string Name() const override { return "登录流程"; }

    void OnInit(Fsm<ProcedureComponent>* fsm) override;
    void OnEnter(Fsm<ProcedureComponent>* fsm, Object* data) override;

    // The login window's buttons.
    void OnLoginClick();
    void OnGuestClick();
    void OnLogoutClick();

    // What the login waits for.
    static inline bool shopServiceIsSucceed = false;
    static inline bool challengeIsSucceed = false;

private:
    void OpenLoginMenu();
    void SDKInit();
    void OnInitSDKComplete(bool isSuc, const std::string& message);
    void Login(SDKLoginType type);
    void OnLoginSuccess(const SDKLoginSuccessResponse* response, const WaitingSign& waiting);
    static void OnAutoLoginFail();
    static void OnLoginFail(const SDKLoginFailResponse* response);
    static void UpdateSelfPlayerData(const SDKLoginSuccessResponse* response);
    void InitSDKModules();

    void OnAntiSuccess();
    void OnAntiFail(const SDKAntiAddictionInitFailResponse* response);
    void OnUserStatusChange(SDKUserStatus statusCode, const std::string& msg);
    static void BackToLogin();
    static void GoOnline();

    static FreeRoutine HandleLoginSuccessPost(std::optional<WaitingSign> waiting);
    static void AfterLogin();

    std::optional<WaitingSign> m_waiting;  // between the login and what follows it
};
