#pragma once
#include <functional>

#include "app/UIElementBase.h"
#include "app/UIWindowBase.h"
#include "engine/core/Object.h"

class Button;
class CanvasGroup;
class Label;
class Toggle;
class UILoginMenuCNCADPAPanel;

struct UILoginMenuWindowData : Object {
    std::function<void()> OnLoginClick;
    std::function<void()> OnGuestClick;
    std::function<void()> OnLogoutClick;
};

// The button that logs in, once the player has accepted the agreement.
class UILoginMenuCNLoginPanel : public UIElementBase {
public:
    static constexpr const char* LOGIN_CLICK = "LOGIN_CLICK";

    Ref<Button> m_BtnLogin;
    Ref<Label> m_TextBtnLogin;
    Ref<Label> m_TextAgree;       // beside the box
    Ref<GameObject> m_ProptipGo;  // reminds of the agreement
    Ref<Toggle> m_Toggle;
    Ref<Button> m_BtnPrivate;
    Ref<Button> m_BtnUserProto;
    // Pages of the publisher.
    std::string userAgreementAddress;
    std::string privacyAddress;

    void OnStart() override;
    void OnOpen() override;

private:
    void HandleToggle(bool isOn);
    void HandleLogin();
    void HandlePrivate();
    void HandleUserProto();
};

// The name of the game, its version, and for which age it is.
class UILoginMenuCNPanel : public UIElementBase {
public:
    static constexpr const char* VersionShowKey = "VersionShowKey";

    Ref<GameObject> m_Logo;
    Ref<Label> m_TextVersion;
    Ref<Button> versionBtn;
    Ref<CanvasGroup> canvasGroupTextVersion;
    Ref<Button> m_BtnCADPA;
    Ref<Button> m_BtnLogout;
    Ref<UILoginMenuCNLoginPanel> m_LoginPanel;
    Ref<UILoginMenuCNCADPAPanel> mCncadpaPanel;
    Ref<Button> linkBtn;
    std::string filingAddress;  // of the register of web sites

    Event<void()> onLoginClick;
    Event<void()> onLogoutClick;

    void OnStart() override;
    void OnOpen() override;
    void OnFocus();

private:
    void ShowLogout();
    void ShowNotice(bool isShown);
    void HandleVersion();
    void HandleNotice() { ShowNotice(true); }
    void HandleLogout() { onLogoutClick(); }
    void HandleLink();
};

// The first of the online layer's windows. What its buttons do comes with its data.
class UILoginMenuWindow : public UIWindowBase {
public:
    Ref<UILoginMenuCNPanel> m_CNPanel;

    UIWindowId WindowId() const override { return UIWindowId::LoginMenu; }
    UIGroupId GroupId() const override { return UIGroupId::Default; }
    void OnOpen(const UIWindowData& data) override;
    void OnClose() override;
    void OnFocus() override { m_CNPanel->OnFocus(); }
    // Without them there is nothing to press or to agree to.
    void ShowLoginButtons(bool isShown);

private:
    void HandleLogin();
    void HandleLogout();

    Ref<UILoginMenuWindowData> m_WindowData;
};
