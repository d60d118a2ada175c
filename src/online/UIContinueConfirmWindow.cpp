/*
 * Asks whether an interrupted run should go on, with texts that depend on its mode and on whether
 * the partner plays on. OnOpen stores the data that came with the window; the refresh methods and
 * both buttons read it from there, so it has to be set first. What an answer does is up to the
 * actions in that data.
 */
#include "online/UIContinueConfirmWindow.h"

#include "app/UIExtension.h"
#include "engine/widgets/Button.h"
#include "engine/widgets/Label.h"
#include "engine/widgets/Selection.h"
#include "run/DataCenterComponent.h"
#include "run/GameStatsManager.h"

CLASS(UIContinueConfirmData, Object);
CLASS(UIContinueConfirmWindow, UIWindowBase, m_TitleBarSingleModeGo, m_TitleBarMultiModeGo, m_TextTitle, m_TextContent1,
      m_TextContent2, m_BtnLeave, m_BtnContinue, closeText, okText);

static void SetText(Label* label, const char* key) { label->SetText(UIExtension::TextOf(key)); }

void UIContinueConfirmWindow::OnStart() {
    m_BtnLeave->OnClick.Add<&UIContinueConfirmWindow::OnBtnLeaveClick>(this);
    m_BtnContinue->OnClick.Add<&UIContinueConfirmWindow::OnBtnContinueClick>(this);
}

void UIContinueConfirmWindow::OnOpen(const UIWindowData& data) {
    UIWindowBase::OnOpen(data);
    // The caller must pass a UIContinueConfirmData as the first entry.
    m_WindowData = As<UIContinueConfirmData>(data[0].GetObject());
    m_Mode = m_WindowData->Mode;
    RefreshTitle();
    RefreshContent();
}

void UIContinueConfirmWindow::RefreshTitle() {
    const char* title = nullptr;
    switch (static_cast<NetGameModeEnum>(m_Mode)) {
        case NetGameModeEnum::SingleStory: title = "#T_SINGLE_MODE"; break;
        case NetGameModeEnum::DoubleStory: title = "#T_MULTI_MODE"; break;
        case NetGameModeEnum::WeekChallenge: title = "#T_WEEK_MODE"; break;
        // For another mode the title and both bars stay as they were.
        default: return;
    }
    // The weekly challenge isn't SingleStory, so it gets the bar for several players too.
    bool isAlone = m_Mode == static_cast<int>(NetGameModeEnum::SingleStory);
    m_TitleBarSingleModeGo->SetActive(isAlone);
    m_TitleBarMultiModeGo->SetActive(!isAlone);
    SetText(m_TextTitle, title);
}

void UIContinueConfirmWindow::RefreshContent() {
    const bool isKept = m_WindowData->GoesOnWithPartner;
    SetText(m_TextContent1, isKept ? "#T_PARTNER_PLAYS_ON" : "#T_NEW_WINDOW_TIPS_1");
    SetText(m_TextContent2, isKept ? "#T_PLACE_IS_KEPT" : "#T_NEW_WINDOW_TIPS_2");
    SetText(closeText, isKept ? "#T_NOT_NOW" : "#T_NEW_BTN_TIPS_1");
    SetText(okText, isKept ? "#T_GO_BACK" : "#T_NEW_BTN_TIPS_2");
}

void UIContinueConfirmWindow::OnFocus() { Selection::Select(m_BtnContinue); }

void UIContinueConfirmWindow::OnBtnContinueClick() {
    // Comes before ContinueAction, so that the action runs after the stats of this mode were
    // loaded.
    GameStatsManager::Load(static_cast<uint8_t>(m_Mode), true);
    if (m_WindowData->ContinueAction) m_WindowData->ContinueAction();
}

void UIContinueConfirmWindow::OnBtnLeaveClick() {
    // Without an action the window still closes.
    if (m_WindowData->LeaveAction) m_WindowData->LeaveAction();
    Close();
}
