/*
 * Holds the three pages of the weekly challenge, rooms, rankings and rewards, behind toggles. The
 * pages are elements, not windows, so this window passes its own opening and closing on to them.
 * All three open together, whichever page is in view, and so load their data at once.
 */
#include "online/UIWeekChallengeWindow.h"

#include "app/GameEntry.h"
#include "app/UIExtension.h"
#include "engine/widgets/Button.h"
#include "engine/widgets/Label.h"
#include "engine/widgets/Selection.h"
#include "engine/widgets/Toggle.h"
#include "net/PlayerService.h"
#include "online/UIWeekChallengePanelReward.h"
#include "online/UIWeekChallengeRankPanel.h"
#include "online/UIWeekChallengeRoomListPanel.h"
#include "run/DataCenterComponent.h"

CLASS(UIWeekChallengeWindow, UIWindowBase, m_TextTitle1, m_TextTitle2, m_TextTitle3, m_RoomListPanel, m_RankPanel,
      m_RewardPanel, firstToggle, m_BtnClose);

using UIExtension::TextOf;

void UIWeekChallengeWindow::OnStart() { m_BtnClose->OnClick.Add<&UIWindowBase::Close>(this); }

void UIWeekChallengeWindow::OnOpen(const UIWindowData& data) {
    UIWindowBase::OnOpen(data);
    // In another player's room it was his.
    GameEntry::DataCenter()->CurWeekChallengeDifficultyLevel =
        PlayerService::Instnace()->GetSelfPlayerWeekChallengeLevel();
    m_TextTitle1->SetText(TextOf("#T_WEEK_CHALLENGE"));
    m_TextTitle2->SetText(TextOf("#T_RANK"));
    m_TextTitle3->SetText(TextOf("#T_REWARD"));
    m_RoomListPanel->OnOpen();
    m_RankPanel->OnOpen();
    m_RewardPanel->OnOpen();
    // Each opening starts at the first page, whichever was chosen last time.
    firstToggle->SetIsOn(true);
}

void UIWeekChallengeWindow::OnClose() {
    UIWindowBase::OnClose();
    // The room list takes off its click handlers here, which its next OnOpen adds again.
    m_RoomListPanel->OnClose();
    m_RankPanel->OnClose();
    m_RewardPanel->OnClose();
}

void UIWeekChallengeWindow::OnFocus() { Selection::Select(firstToggle); }
