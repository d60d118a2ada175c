#pragma once
#include "app/UIWindowBase.h"

class Button;

// The player's account, and what he has agreed to. From the options of a run it opens with true, and without what would
// end the run.
class PrivacyPanel : public UIWindowBase {
public:
    Ref<Button> CloseBtn;
    Ref<Button> UserInfoBtn;
    Ref<Button> LogoutBtn;  // for good: deletes the account
    Ref<Button> UserAgreementBtn;
    Ref<Button> PrivacyAgreementBtn;
    Ref<Button> InformationListBtn;
    Ref<Button> ThirdPartyInformationSharingListBtn;
    Ref<GameObject> node1;
    std::string userAgreementAddress, privacyAddress, informationAddress, sharingAddress;

    UIWindowId WindowId() const override { return UIWindowId::PrivacyPanel; }
    UIGroupId GroupId() const override { return UIGroupId::Second; }
    void OnAwake() override;
    void OnOpen(const UIWindowData& data) override;
    void OnFocus() override;

private:
    void ShowAccount();
    void DeleteAccount();
    void ShowAgreement();
    void ShowPrivacy();
    void ShowInformation();
    void ShowSharing();
};
