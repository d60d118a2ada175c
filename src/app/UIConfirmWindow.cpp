/*
 * Puts one question to the player and runs the action that belongs to his answer. OnOpen takes the
 * question from the window data, restarts the countdown and fills texts, buttons and panel;
 * OnUpdate may then answer in his place. Buttons and countdown meet in the two click handlers, and
 * so does Withdraw for a question of his own. All of them read m_WindowData, which OnClose swaps
 * for an empty question, so what is needed from it has to be taken before closing.
 */
#include "app/UIConfirmWindow.h"

#include "app/Questions.h"
#include "app/UIExtension.h"
#include "engine/widgets/Button.h"
#include "engine/widgets/Label.h"
#include "engine/widgets/Selection.h"

CLASS(UICommonConfirmData, Object);
CLASS(UIConfirmWindow, UIWindowBase, m_TextTitle, m_TextContent, m_BtnConfirm, m_BtnCancel, maxTime);
CLASS(UICommonConfirmWindow, UIConfirmWindow);
CLASS(UIConnectConfirmWindow, UIConfirmWindow);

static LayoutRect* PanelOf(const Label& content) {
    return content.transform()->Parent()->gameObject()->GetComponent<LayoutRect>();
}

void UIConfirmWindow::OnAwake() {
    m_TextConfirm = m_BtnConfirm->gameObject()->GetComponentInChildren<Label>(true);
    m_TextCancel = m_BtnCancel->gameObject()->GetComponentInChildren<Label>(true);
    // Taken before FitPanel first changes the panel, so the height from the layout becomes the
    // lower limit.
    m_leastHeight = PanelOf(*m_TextContent)->Height();
}

void UIConfirmWindow::OnStart() {
    m_BtnConfirm->OnClick.Add<&UIConfirmWindow::OnBtnConfirmClick>(this);
    m_BtnCancel->OnClick.Add<&UIConfirmWindow::OnBtnCancelClick>(this);
}

void UIConfirmWindow::OnOpen(const UIWindowData& data) {
    m_WindowData = data.empty() ? nullptr : As<UICommonConfirmData>(data[0].GetObject());
    // Without a question an empty one stands in: no action is set, so only the cancel button
    // shows, and it just closes.
    if (!m_WindowData) m_WindowData = New<UICommonConfirmData>();
    timer = maxTime;
    RefreshOpenUI();
    UIWindowBase::OnOpen(data);
}

// Whoever has asked may go by whether somebody still holds his question.
void UIConfirmWindow::OnClose() {
    m_WindowData = New<UICommonConfirmData>();
    UIWindowBase::OnClose();
}

std::string UIConfirmWindow::ConfirmText() const {
    const std::string& text = m_WindowData->ConfirmText;
    return text.empty() ? UIExtension::TextOf("#T_CONFIRM") : text;
}

std::string UIConfirmWindow::CancelText() const {
    const std::string& text = m_WindowData->CancelText;
    return text.empty() ? UIExtension::TextOf("#T_CANCEL") : text;
}

void UIConfirmWindow::RefreshOpenUI() {
    m_TextTitle->SetText(m_WindowData->Title);
    m_TextContent->SetText(m_WindowData->Content);
    FitPanel();
    // With both actions both buttons show, with one action its own button, with neither only
    // cancel.
    bool canConfirm = static_cast<bool>(m_WindowData->ConfirmAction);
    m_BtnConfirm->gameObject()->SetActive(canConfirm);
    m_BtnCancel->gameObject()->SetActive(m_WindowData->CancelAction || !canConfirm);  // there is always a way out
    if (m_TextConfirm) m_TextConfirm->SetText(ConfirmText());
    if (m_TextCancel) m_TextCancel->SetText(CancelText());
}

// The panel grows with its text, as far as the screen lets it.
void UIConfirmWindow::FitPanel() {
    constexpr float kHighest = 1000;
    LayoutRect* panel = PanelOf(*m_TextContent);
    // What the panel has besides its text. A panel of 300 with a text area of 200 leaves 100, so a
    // text that needs 350 makes it 450. The least height must not exceed kHighest, or std::clamp
    // is undefined.
    const float around = panel->Height() - m_TextContent->LocalRect().height;
    panel->SetHeight(std::clamp(m_TextContent->PreferredHeight() + around, m_leastHeight, kHighest));
}

void UIConfirmWindow::OnUpdate() {
    if (!m_WindowData || !m_WindowData->TimeAutoSelect) return;
    // Unscaled, so the countdown also runs while game time stands still.
    timer -= Time::UnscaledDeltaTime();
    bool confirms = m_WindowData->AutoSelectTag == 1, cancels = m_WindowData->AutoSelectTag == 2;
    // The cast cuts off the fraction: 9.7 shows as (9), and the last second as (0).
    std::string seconds = Format("({0})", static_cast<int>(timer));
    if (confirms && m_TextConfirm) m_TextConfirm->SetText(ConfirmText() + seconds);
    if (cancels && m_TextCancel) m_TextCancel->SetText(CancelText() + seconds);
    if (timer > 0) return;
    // Both flags were read before the click, which swaps m_WindowData, so at most one answer is
    // given.
    if (confirms) OnBtnConfirmClick();
    if (cancels) OnBtnCancelClick();
}

void UIConfirmWindow::OnBtnConfirmClick() {
    // A copy, since closing drops the question that holds the action. It runs last because it may
    // open this window again.
    std::function<void()> action = m_WindowData->ConfirmAction;
    Close();
    if (action) action();
}

void UIConfirmWindow::OnBtnCancelClick() {
    std::function<void()> action = m_WindowData->CancelAction;
    Close();
    if (action) action();
}

void UIConfirmWindow::Withdraw() {
    switch (m_WindowData->Urgency) {
        case QuestionUrgency::Own: return OnBtnCancelClick();
        // Handed over before Close, after which m_WindowData is a different, empty question.
        case QuestionUrgency::News: Questions::PutOff(m_WindowData); return Close();
        case QuestionUrgency::LastWord: return;
    }
}

void UIConfirmWindow::OnFocus() {
    // Relies on RefreshOpenUI, which leaves at least one of the two buttons active.
    Selection::Select(m_BtnConfirm->gameObject()->IsActive() ? m_BtnConfirm : m_BtnCancel);
}
