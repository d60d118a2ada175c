/*
 * Runs the account dialog: each button starts one attempt at SDKService, and Try waits for its
 * result. Success closes the window through Finish, while a refusal is shown and leaves the window
 * open for another try. m_isTrying lets one attempt run at a time and also blocks Cancel
 * meanwhile. Whoever asked is told through m_data, which is emptied when used, so that he hears
 * once.
 */
#include "online/AccountWindow.h"

#include "app/UIExtension.h"
#include "engine/widgets/Button.h"
#include "engine/widgets/InputField.h"
#include "engine/widgets/Label.h"
#include "engine/widgets/Selection.h"
#include "online/SDKService.h"

CLASS(AccountWindow, UIWindowBase, title, reason, nameField, passwordField, loginButton, registerButton, guestButton,
      cancelButton);

// The key serves as its own fallback, so a reason that is already plain text can go through here
// too.
static std::string Text(const std::string& key) { return UIExtension::TextOf(key, key); }
static Label* LabelOf(const Ref<Button>& button) { return button->gameObject()->GetComponentInChildren<Label>(); }

void AccountWindow::OnStart() {
    UIWindowBase::OnStart();
    loginButton->OnClick.Add<&AccountWindow::HandleLogin>(this);
    registerButton->OnClick.Add<&AccountWindow::HandleRegister>(this);
    guestButton->OnClick.Add<&AccountWindow::HandleGuest>(this);
    cancelButton->OnClick.Add<&AccountWindow::HandleCancel>(this);
}

void AccountWindow::OnOpen(const UIWindowData& data) {
    UIWindowBase::OnOpen(data);
    m_data = As<AccountWindowData>(data.at(0).GetObject());
    m_isTrying = false;
    title->SetText(Text("#T_ACCOUNT"));
    reason->SetText("");
    nameField->placeholder->GetComponent<Label>()->SetText(Text("#T_ACCOUNT_NAME"));
    passwordField->placeholder->GetComponent<Label>()->SetText(Text("#T_ACCOUNT_PASSWORD"));
    passwordField->SetText("");
    LabelOf(loginButton)->SetText(Text("#T_LOGIN"));
    LabelOf(registerButton)->SetText(Text("#T_ACCOUNT_NEW"));
    LabelOf(guestButton)->SetText(Text("#T_GUEST_LOGIN"));
    LabelOf(cancelButton)->SetText(Text("#T_CANCEL"));
    Selection::Select(nameField);
}

void AccountWindow::HandleLogin() {
    if (!m_isTrying) Try(m_data->Service->LoginWithPassword({nameField->text, passwordField->text, ""}));
}
void AccountWindow::HandleRegister() {
    if (!m_isTrying) Try(m_data->Service->Register({nameField->text, passwordField->text, ""}));
}
void AccountWindow::HandleGuest() {
    if (!m_isTrying) Try(m_data->Service->LoginAsGuest(), true);
}
void AccountWindow::HandleCancel() {
    if (!m_isTrying) Finish("cancelled");
}

Task<> AccountWindow::Try(Task<std::string> attempt, bool isGuest) {
    m_isTrying = true;
    reason->SetText("...");
    // An empty result means that somebody is logged in; otherwise it is a text, a key or kSilent.
    const std::string why = co_await attempt;
    m_isTrying = false;
    if (!::IsAlive(this)) co_return;
    const bool isSilent = why == SDKService::kSilent;
    // kSilent from a guest's attempt ends the dialog and is passed on to whoever asked. From a
    // login or registration it keeps the window open, with the hint that guests can play.
    if (why.empty() || (isSilent && isGuest)) co_return Finish(why);
    reason->SetText(Text(isSilent ? "#T_GUESTS_CAN_PLAY" : why));
}

void AccountWindow::Finish(const std::string& why) {
    passwordField->SetText("");
    // Emptied before Close, so that OnClose finds nothing left and doesn't report "cancelled" on
    // top of the real result.
    const Ref<AccountWindowData> data = std::exchange(m_data, nullptr);
    Close();
    if (data) data->Finish(why);
}

// Whatever closes it, who asked hears of it.
void AccountWindow::OnClose() {
    UIWindowBase::OnClose();
    if (const Ref<AccountWindowData> data = std::exchange(m_data, nullptr)) data->Finish("cancelled");
}
