#pragma once
#include "app/UIWindowBase.h"

class Button;
class Label;
class Toggle;
class UIWeekChallengePanelReward;
class UIWeekChallengeRankPanel;
class UIWeekChallengeRoomListPanel;

// The way to the weekly challenge: its rooms, its rankings and its rewards, each a page with a tab.
class UIWeekChallengeWindow : public UIWindowBase {
public:
    Ref<Label> m_TextTitle1, m_TextTitle2, m_TextTitle3;  // of the tabs
    Ref<UIWeekChallengeRoomListPanel> m_RoomListPanel;
    Ref<UIWeekChallengeRankPanel> m_RankPanel;
    Ref<UIWeekChallengePanelReward> m_RewardPanel;
    Ref<Toggle> firstToggle;
    Ref<Button> m_BtnClose;

    UIWindowId WindowId() const override { return UIWindowId::WeekChallenge; }
    UIGroupId GroupId() const override { return UIGroupId::Default; }
    void OnStart() override;
    void OnOpen(const UIWindowData& data) override;
    void OnClose() override;
    void OnFocus() override;
};
