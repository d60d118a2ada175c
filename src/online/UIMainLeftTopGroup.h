#pragma once
#include "app/UIElementBase.h"
#include "engine/scene/Task.h"

class Button;
class EventBase;
class Label;
class UIMainRoleInfo;

// Stands where the teammate will be, and leads to the friends.
class UIMainInviteInfo : public UIElementBase {
public:
    Ref<Label> m_TextDesc, m_TextBtnInvite;
    Ref<Button> m_BtnInvite;

    void OnStart() override;
    void OnOpen() override { RefreshText(); }
    void RefreshText();

private:
    void ShowButton(bool isShown);
    void OnBtnInviteClick();
};

// The players in the main window: who they are, and how good their connections are.
class UIMainLeftTopGroup : public UIElementBase {
public:
    Ref<UIMainRoleInfo> m_MainRoleInfo, m_OtherOnlineRoleInfo, m_OtherOnfflineRoleInfo;
    Ref<UIMainInviteInfo> m_InviteInfo;

    // After the own player has changed.
    void UpdataRoleShow();
    void RefreshText() { m_InviteInfo->RefreshText(); }

    void OnAwake() override;
    void OnOpen() override;
    void OnClose() override;
    void WhenEnabled() override { UpdataRoleShow(); }
    void EachFrame() override;

private:
    void OpenUI();
    void UpdateSelfPing();
    void UpdateTeammatePing();
    void CheckInviteInfoShow();
    void RefreshOtherInfo();
    void ShowOrHideOtherInfo();
    void MakeRoomForNames();
    Task<> SetOtherInfo();
    void OnTeamPlayersDetailUpdate(Object* sender, EventBase* event) { SetOtherInfo(); }
    void UpdateNickName(Object* sender, EventBase* event);
    void OnSelfRoleClick(const std::string& objectId);
    Task<> OnOtherRoleClick(std::string objectId);

    std::optional<std::string> m_teammate;  // the id of the last one who was here
    std::optional<int> m_teammatePing;      // that is shown
    float timer = 0;
};
