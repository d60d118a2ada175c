#pragma once
#include "app/ProcedureCoreBase.h"

// Logs the player in, on the platform or as a guest, and settles which saves hold, those here or those in the cloud.
class ProcedureLogin : public ProcedureCoreBase {
public:
    std::string Name() const override { return "登录流程"; }

    void OnEnter(Fsm<ProcedureComponent>* fsm, Object* data) override;

    // The login window's buttons.
    void OnLoginClick();
    void OnGuestClick();
    void OnLogoutClick();

    // What the login waits for.
    static inline bool shopServiceIsSucceed = false;
    static inline bool challengeIsSucceed = false;
};
