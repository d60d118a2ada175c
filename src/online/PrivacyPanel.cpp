/*
 * Shows the account's buttons and the agreements, and hands each press on to SDKEntry. The buttons
 * are connected once in OnAwake; OnOpen sets their texts and decides whether the account's part is
 * seen. The addresses of the four documents are fields that no code here fills.
 */
#include "online/PrivacyPanel.h"

#include "app/UIExtension.h"
#include "engine/widgets/Button.h"
#include "engine/widgets/Label.h"
#include "engine/widgets/Selection.h"
#include "online/SDKEntry.h"

CLASS(PrivacyPanel, UIWindowBase, CloseBtn, UserInfoBtn, LogoutBtn, UserAgreementBtn, PrivacyAgreementBtn,
      InformationListBtn, ThirdPartyInformationSharingListBtn, node1, userAgreementAddress, privacyAddress,
      informationAddress, sharingAddress);

// Connecting in OnOpen instead would add another listener with each opening, and one press would
// then act several times.
void PrivacyPanel::OnAwake() {
    UIWindowBase::OnAwake();
    CloseBtn->OnClick.Add<&UIWindowBase::Close>(this);
    UserInfoBtn->OnClick.Add<&PrivacyPanel::ShowAccount>(this);
    LogoutBtn->OnClick.Add<&PrivacyPanel::DeleteAccount>(this);
    UserAgreementBtn->OnClick.Add<&PrivacyPanel::ShowAgreement>(this);
    PrivacyAgreementBtn->OnClick.Add<&PrivacyPanel::ShowPrivacy>(this);
    InformationListBtn->OnClick.Add<&PrivacyPanel::ShowInformation>(this);
    ThirdPartyInformationSharingListBtn->OnClick.Add<&PrivacyPanel::ShowSharing>(this);
}

void PrivacyPanel::OnOpen(const UIWindowData& data) {
    UIWindowBase::OnOpen(data);
    const struct {
        Ref<Button> button;
        const char* key;
    } texts[] = {{CloseBtn, "#T_CONFIRM"},
                 {UserInfoBtn, "#T_ACCOUNT_MINE"},
                 {LogoutBtn, "#T_ACCOUNT_DELETE"},
                 {UserAgreementBtn, "#T_TERMS"},
                 {PrivacyAgreementBtn, "#T_PRIVACY"},
                 {InformationListBtn, "#T_INFORMATION"},
                 {ThirdPartyInformationSharingListBtn, "#T_SHARING"}};
    // Every button needs a label among its children; true also finds one that is hidden at the
    // moment.
    for (const auto& [button, key] : texts)
        button->gameObject()->GetComponentInChildren<Label>(true)->SetText(UIExtension::TextOf(key));
    // Only whether data is there counts, not its value: opened with false, the account's part
    // would be hidden as well.
    node1->SetActive(data.empty() && SDKEntry::HasService());
}

// A confirming key or pad button thus meets Close first, not the deletion of the account.
void PrivacyPanel::OnFocus() { Selection::Select(CloseBtn); }

void PrivacyPanel::ShowAccount() { SDKEntry::UserCenter(); }
void PrivacyPanel::DeleteAccount() { SDKEntry::OpenUnregister(); }
void PrivacyPanel::ShowAgreement() { SDKEntry::OpenURL(userAgreementAddress); }
void PrivacyPanel::ShowPrivacy() { SDKEntry::OpenURL(privacyAddress); }
void PrivacyPanel::ShowInformation() { SDKEntry::OpenURL(informationAddress); }
void PrivacyPanel::ShowSharing() { SDKEntry::OpenURL(sharingAddress); }
