#pragma once
#include "app/UIElementBase.h"

class Button;
class Label;

// The buttons over the hub: to the friends, to the settings of the online room, and back to the choice of a mode.
class UILobbyRightTopGroup : public UIElementBase {
public:
    Ref<Button> m_BtnFriend, m_BtnRoom, m_BtnLeave;
    Ref<Label> m_TextBtnFriend, m_TextBtnRoom, m_TextBtnLeave;

    void OnStart() override { AddListeners(); }
    void OnOpen() override { OpenUI(); }
    void EachFrame() override;
    // After the language has changed.
    void RefreshText();

private:
    void AddListeners();
    void OpenUI();
    void OnBtnFriendClick();
    void OnBtnRoomClick();
    void OpenStoryRoomInfoWindow();
    void OpenWeekChallengeRoomInfoWindow();
    void OnBtnLeaveClick();
};
