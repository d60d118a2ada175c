/*
 * Passes the typed password to the ConfirmAction it was opened with and stays open after that. If
 * a JoinRoomFailureEvent comes back, the field is emptied for the next try.
 */
#include "online/UIJoinRoomWindow.h"

#include "app/GameEntry.h"
#include "app/UIExtension.h"
#include "engine/widgets/Button.h"
#include "engine/widgets/InputField.h"
#include "engine/widgets/Label.h"
#include "net/EventComponent.h"
#include "net/Events.h"

CLASS(UIJoinRoomWindow, UIWindowBase, m_TextTitle, m_InputPassword, m_BtnConfirm, m_BtnCancel, m_TextBtnConfirm,
      m_TextBtnCancel);

using UIExtension::TextOf;

void UIJoinRoomWindow::OnStart() {
    UIWindowBase::OnStart();
    m_BtnConfirm->OnClick.Add<&UIJoinRoomWindow::OnBtnConfirmClick>(this);
    m_BtnCancel->OnClick.Add<&UIWindowBase::Close>(this);
}

void UIJoinRoomWindow::OnOpen(const UIWindowData& data) {
    UIWindowBase::OnOpen(data);
    m_TextTitle->SetText(TextOf("#T_ROOM_TIPS_1"));
    m_InputPassword->placeholder->GetComponent<Label>()->SetText(TextOf("#T_ROOM_TIPS_2"));
    m_TextBtnCancel->SetText(TextOf("#T_BTN_NO"));
    m_TextBtnConfirm->SetText(TextOf("#T_ROOM_TIPS_3"));
    // Subscribed only while the window is open; OnClose has to unsubscribe the same handler.
    GameEntry::Event()->Subscribe<&UIJoinRoomWindow::OnRefused>(JoinRoomFailureEvent::EvtId, this);
    // Opened without data, or with an object of another type, the window has no action, and
    // confirming does nothing.
    m_WinData = data.empty() ? nullptr : As<UIJoinRoomWindowData>(data[0].GetObject());
}

void UIJoinRoomWindow::OnClose() {
    UIWindowBase::OnClose();
    GameEntry::Event()->Unsubscribe<&UIJoinRoomWindow::OnRefused>(JoinRoomFailureEvent::EvtId, this);
}

// Another try.
void UIJoinRoomWindow::OnRefused(Object*, EventBase*) {
    m_InputPassword->SetText("");
    BeginWriting();
}

// The text is handed on as typed, even when it is empty.
void UIJoinRoomWindow::OnBtnConfirmClick() {
    if (m_WinData && m_WinData->ConfirmAction) m_WinData->ConfirmAction(m_InputPassword->text);
}
