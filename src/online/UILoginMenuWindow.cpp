/*
 * Runs the login screen in three layers. The login panel lets a click through only while the
 * agreement is ticked and hands it up as a callback. The panel around it turns that callback, and
 * its own logout button, into events, and swaps its content for the age notice. The window passes
 * both events to the functions in its opening data, adding its handlers on opening and removing
 * them on closing.
 */
#include "online/UILoginMenuWindow.h"

#include "app/GameEntry.h"
#include "app/UIExtension.h"
#include "app/UIFocusManager.h"
#include "core/SettingComponent.h"
#include "engine/widgets/Button.h"
#include "engine/widgets/CanvasGroup.h"
#include "engine/widgets/Label.h"
#include "engine/widgets/Selection.h"
#include "engine/widgets/Toggle.h"
#include "net/PlayerService.h"
#include "online/SDKEntry.h"
#include "online/UILoginMenuCNCADPAPanel.h"
#include "run/PlayerPrefs.h"
#include "run/VersionManager.h"

CLASS(UILoginMenuCNLoginPanel, UIElementBase, m_BtnLogin, m_TextBtnLogin, m_TextAgree, m_ProptipGo, m_Toggle,
      m_BtnPrivate, m_BtnUserProto, userAgreementAddress, privacyAddress);
CLASS(UILoginMenuCNPanel, UIElementBase, m_Logo, m_TextVersion, versionBtn, canvasGroupTextVersion, m_BtnCADPA,
      m_BtnLogout, m_LoginPanel, mCncadpaPanel, linkBtn, filingAddress);
CLASS(UILoginMenuWindow, UIWindowBase, m_CNPanel);

// --- The button ---

static constexpr const char* kAgreed = "ProtoReaded";

void UILoginMenuCNLoginPanel::OnStart() {
    // The stored answer goes in before HandleToggle is attached below, so restoring it neither
    // saves it again nor touches the reminder.
    m_Toggle->SetIsOn(PlayerPrefs::GetInt(kAgreed) != 0);
    m_ProptipGo->SetActive(false);
    m_BtnLogin->OnClick.Add<&UILoginMenuCNLoginPanel::HandleLogin>(this);
    m_BtnPrivate->OnClick.Add<&UILoginMenuCNLoginPanel::HandlePrivate>(this);
    m_BtnUserProto->OnClick.Add<&UILoginMenuCNLoginPanel::HandleUserProto>(this);
    m_Toggle->OnValueChanged.Add<&UILoginMenuCNLoginPanel::HandleToggle>(this);
}

void UILoginMenuCNLoginPanel::OnOpen() {
    m_TextBtnLogin->SetText(UIExtension::TextOf("#T_LOGIN"));
    m_TextAgree->SetText(UIExtension::TextOf("#T_AGREE"));
    for (const auto& [button, key] : {std::pair(m_BtnUserProto, "#T_TERMS"), std::pair(m_BtnPrivate, "#T_PRIVACY")})
        button->gameObject()->GetComponentInChildren<Label>(true)->SetText(UIExtension::TextOf(key));
}

void UILoginMenuCNLoginPanel::HandleToggle(bool isOn) {
    PlayerPrefs::SetInt(kAgreed, isOn ? 1 : 0);
    // Saved with each change, so the answer doesn't wait for an orderly exit.
    PlayerPrefs::Save();
    m_ProptipGo->SetActive(!isOn);
    // While the focus is shown, ticking moves it on to the login button, so that the next press
    // logs in.
    if (isOn && UIFocusManager::IsFocusShown()) Selection::Select(m_BtnLogin);
}

void UILoginMenuCNLoginPanel::HandleLogin() {
    // The box itself decides, not the stored value. Unticked, the click ends here with the
    // reminder, and LOGIN_CLICK isn't sent.
    if (m_Toggle->isOn) return ExecuteCallback(LOGIN_CLICK);
    m_ProptipGo->SetActive(true);
    if (UIFocusManager::IsFocusShown()) Selection::Select(m_Toggle);  // two frames would say nothing
}

void UILoginMenuCNLoginPanel::HandlePrivate() { SDKEntry::OpenURL(privacyAddress); }
void UILoginMenuCNLoginPanel::HandleUserProto() { SDKEntry::OpenURL(userAgreementAddress); }

// --- What stands around it ---

void UILoginMenuCNPanel::OnStart() {
    m_TextVersion->SetText(VersionManager::DisplayVersionNumber());
    mCncadpaPanel->Hide();
    // The event is fired when the click comes, so it also reaches handlers added after this has
    // run, as the window's are in OnOpen.
    m_LoginPanel->BindCallback(UILoginMenuCNLoginPanel::LOGIN_CLICK, std::function<void()>([this] { onLoginClick(); }));
    mCncadpaPanel->BindCallback(UILoginMenuCNCADPAPanel::CLOSE_CADPA_EVENT,
                                std::function<void()>([this] { ShowNotice(false); }));
    m_BtnCADPA->OnClick.Add<&UILoginMenuCNPanel::HandleNotice>(this);
    m_BtnLogout->OnClick.Add<&UILoginMenuCNPanel::HandleLogout>(this);
    linkBtn->OnClick.Add<&UILoginMenuCNPanel::HandleLink>(this);
    versionBtn->OnClick.Add<&UILoginMenuCNPanel::HandleVersion>(this);
    SettingComponent* settings = GameEntry::Setting();
    // Without a stored choice the version counts as shown, and GetBool below finds a value in
    // either case.
    if (!settings->HasKey(VersionShowKey)) settings->SetBool(VersionShowKey, true);
    m_TextVersion->gameObject()->SetActive(settings->GetBool(VersionShowKey));
}

void UILoginMenuCNPanel::HandleVersion() {
    SettingComponent* settings = GameEntry::Setting();
    // Flips the stored value: true becomes false, which is saved and hides the label.
    const bool isShown = !settings->GetBool(VersionShowKey);
    settings->SetBool(VersionShowKey, isShown);
    settings->Save();
    m_TextVersion->gameObject()->SetActive(isShown);
}

void UILoginMenuCNPanel::OnOpen() {
    ShowLogout();
    m_LoginPanel->OnOpen();
    mCncadpaPanel->OnOpen();
}

// The login state is read afresh on opening and on each return from the notice.
void UILoginMenuCNPanel::ShowLogout() { m_BtnLogout->gameObject()->SetActive(PlayerService::Instnace()->IsLogined); }

void UILoginMenuCNPanel::ShowNotice(bool isShown) {
    // Only the alpha changes, because the label's active state holds the player's own choice from
    // HandleVersion and must outlast the notice.
    canvasGroupTextVersion->SetAlpha(isShown ? 0.0f : 1.0f);
    mCncadpaPanel->gameObject()->SetActive(isShown);  // first, to be selected in the place of the button
    m_BtnCADPA->gameObject()->SetActive(!isShown);
    m_Logo->SetActive(!isShown);
    m_LoginPanel->gameObject()->SetActive(!isShown);
    // Logout can't just follow !isShown: on the way back it may appear only for a player who is
    // logged in.
    if (isShown)
        m_BtnLogout->gameObject()->SetActive(false);
    else
        ShowLogout();
}

void UILoginMenuCNPanel::HandleLink() { SDKEntry::OpenURL(filingAddress); }
void UILoginMenuCNPanel::OnFocus() { Selection::Select(m_LoginPanel->m_BtnLogin); }

// --- The window ---

void UILoginMenuWindow::OnOpen(const UIWindowData& data) {
    UIWindowBase::OnOpen(data);
    // Data is optional. Without it this is null, and both handlers below do nothing.
    m_WindowData = data.empty() ? nullptr : As<UILoginMenuWindowData>(data[0].GetObject());
    m_CNPanel->Show();
    m_CNPanel->OnOpen();
    ShowLoginButtons(true);
    // Paired with the Remove calls in OnClose. Without them a window opened twice could answer one
    // click twice.
    m_CNPanel->onLoginClick.Add<&UILoginMenuWindow::HandleLogin>(this);
    m_CNPanel->onLogoutClick.Add<&UILoginMenuWindow::HandleLogout>(this);
}

void UILoginMenuWindow::OnClose() {
    UIWindowBase::OnClose();
    m_CNPanel->onLoginClick.Remove<&UILoginMenuWindow::HandleLogin>(this);
    m_CNPanel->onLogoutClick.Remove<&UILoginMenuWindow::HandleLogout>(this);
}

// Sets the same object as ShowNotice does, so the later of the two calls decides.
void UILoginMenuWindow::ShowLoginButtons(bool isShown) { m_CNPanel->m_LoginPanel->gameObject()->SetActive(isShown); }

void UILoginMenuWindow::HandleLogin() {
    // The function may be empty even when there is data, and calling an empty std::function would
    // throw.
    if (m_WindowData && m_WindowData->OnLoginClick) m_WindowData->OnLoginClick();
}

void UILoginMenuWindow::HandleLogout() {
    if (m_WindowData && m_WindowData->OnLogoutClick) m_WindowData->OnLogoutClick();
}
