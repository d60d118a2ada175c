#pragma once
#include "app/UIWindowBase.h"
#include "engine/scene/Task.h"

class Button;
class InputField;
class Label;
class SDKService;

struct AccountWindowData : Object {
    Ref<SDKService> Service;
    std::function<void(const std::string& reason)> Finish;  // without one somebody is logged in
};

// Asks who plays: an account with its password, a new one, or a guest.
class AccountWindow : public UIWindowBase {
public:
    Ref<Label> title;
    Ref<Label> reason;  // why the last attempt was refused
    Ref<InputField> nameField;
    Ref<InputField> passwordField;
    Ref<Button> loginButton;
    Ref<Button> registerButton;
    Ref<Button> guestButton;
    Ref<Button> cancelButton;

    UIWindowId WindowId() const override { return UIWindowId::Account; }
    UIGroupId GroupId() const override { return UIGroupId::Second; }
    void OnStart() override;
    void OnOpen(const UIWindowData& data) override;
    void OnClose() override;

private:
    void HandleLogin();
    void HandleRegister();
    void HandleGuest();
    void HandleCancel();
    Task<> Try(Task<std::string> attempt, bool isGuest = false);
    void Finish(const std::string& why);

    Ref<AccountWindowData> m_data;
    bool m_isTrying = false;
};
