/*
 * Runs one form for two jobs, opening a story room or changing the current one. OnOpen takes the
 * mode from the window data and ShowTexts fills titles and fields to match; the confirm button
 * then sends the request that belongs to the mode. The service answers later through a callback,
 * which closes the window on success and shows a message on failure, leaving what was typed. While
 * enabled, the window also listens for two events that close it.
 */
#include "online/UIStoryRoomInfoWindow.h"

#include "app/GameEntry.h"
#include "app/UIExtension.h"
#include "core/WaitingSign.h"
#include "engine/math/Random.h"
#include "engine/widgets/Button.h"
#include "engine/widgets/InputField.h"
#include "engine/widgets/Label.h"
#include "engine/widgets/Selection.h"
#include "net/EventComponent.h"
#include "net/Events.h"
#include "net/PlayerService.h"
#include "net/RoomDataKey.h"
#include "net/RoomRequests.h"
#include "online/RoomService.h"

CLASS(UIStoryRoomInfoWindow, UIWindowBase, m_TextTitle, m_BtnCancel, m_BtnCreate, m_TextBtnCancel, m_TextBtnCreate,
      m_InputDesc, m_InputPassword, m_LockGo, m_IconLockGo, m_IconUnlockGo);

using UIExtension::TextOf;
static void SetHint(InputField& field, const std::string& text) {
    field.placeholder->GetComponent<Label>()->SetText(text);
}

void UIStoryRoomInfoWindow::OnStart() {
    UIWindowBase::OnStart();
    m_BtnCreate->OnClick.Add<&UIStoryRoomInfoWindow::OnBtnCreateClick>(this);
    m_BtnCancel->OnClick.Add<&UIWindowBase::Close>(this);
    // Keeps the lock icons in step with the field while the player types.
    m_InputPassword->OnValueChanged.Add<&UIStoryRoomInfoWindow::ShowLock>(this);
}

void UIStoryRoomInfoWindow::OnOpen(const UIWindowData& data) {
    UIWindowBase::OnOpen(data);
    // Missing data, or a first entry that isn't an int, falls back to a new room.
    const int* mode = data.empty() ? nullptr : data[0].Get<int>();
    m_OpenMode = mode ? *mode : kCreate;
    ShowTexts();
}

void UIStoryRoomInfoWindow::ShowTexts() {
    const bool isNew = m_OpenMode == kCreate;
    // One of two hints by chance. It is drawn once, so the placeholder and the suggested
    // description are the same text.
    const std::string hint = TextOf(Random::Value() > 0.5f ? "#T_CREATE_ROOM_TIPS2" : "#T_CREATE_ROOM_TIPS3");
    const std::string password = isNew ? "" : RoomService::Instnace()->GetCurrentRoomPassword();
    SetHint(*m_InputPassword, TextOf("#T_CREATE_ROOM_TIPS1"));
    SetHint(*m_InputDesc, hint);
    m_InputPassword->SetText(password);
    if (isNew)
        m_InputDesc->Suggest(hint);
    else
        m_InputDesc->SetText(RoomService::Instnace()->GetCurrentRoomInfoByKey(RoomDataKey::Desc));
    // Called directly so that the icons are right on opening, whether or not setting the text
    // reported a change.
    ShowLock(password);
    m_TextTitle->SetText(TextOf(isNew ? "#T_CREATE_ROOM" : "#T_UPDATE_ROOM"));
    m_TextBtnCreate->SetText(TextOf(isNew ? "#T_CREATE" : "#T_CONFIRM"));
    m_TextBtnCancel->SetText(TextOf("#T_BTN_NO"));
}

void UIStoryRoomInfoWindow::ShowLock(const std::string& password) {
    m_LockGo->SetActive(!password.empty());
    m_IconLockGo->SetActive(!password.empty());
    m_IconUnlockGo->SetActive(password.empty());
}

void UIStoryRoomInfoWindow::OnFocus() { Selection::Select(m_BtnCreate); }

// --- What the player wants ---

void UIStoryRoomInfoWindow::OnBtnCreateClick() { m_OpenMode == kCreate ? SendCreatRoomReq() : SendUpdateRoomReq(); }

void UIStoryRoomInfoWindow::SendCreatRoomReq() {
    CreateStroyRoomReqData request;
    request.HostPlayerId = PlayerService::SelfPlayerObjectId();
    request.HostPlayerName = PlayerService::SelfPlayerNickName();
    request.Password = m_InputPassword->text;
    request.Desc = m_InputDesc->text;
    request.MaxPlayer = 2;
    // Host 7 named Ann with the description hi gives 剧情房-7-Ann-hi.
    request.RoomName = Format("剧情房-{0}-{1}-{2}", request.HostPlayerId, request.HostPlayerName, request.Desc);
    Ref<UIStoryRoomInfoWindow> self = this;
    // The sign is captured only to be kept alive by the callback, so it lasts until the service
    // lets go of that. The window may be gone by then, hence the test of self.
    RoomService::Instnace()->CreateStoryRoom(request, [self, waiting = WaitingSign()](bool isSuc) {
        if (self) self->CreateRoomResult(isSuc);
    });
}

void UIStoryRoomInfoWindow::CreateRoomResult(bool isSuc) {
    if (!isSuc) return UIExtension::ShowTextOf("#T_CREATE_FAIL_TIPS");
    GameEntry::Event()->Fire(this, New<CreateRoomSuccessEvent>());
    Close();
}

// Only the password and the description are filled in; the other fields keep the defaults of the
// request.
void UIStoryRoomInfoWindow::SendUpdateRoomReq() {
    CreateStroyRoomReqData request;
    request.Password = m_InputPassword->text;
    request.Desc = m_InputDesc->text;
    Ref<UIStoryRoomInfoWindow> self = this;
    RoomService::Instnace()->UpdateStoryRoom(request, [self, waiting = WaitingSign()](bool isSuc) {
        if (self) self->UpdateRoomResult(isSuc);
    });
}

void UIStoryRoomInfoWindow::UpdateRoomResult(bool isSuc) {
    isSuc ? Close() : UIExtension::ShowTextOf("#T_UPDATE_FAIL_TIPS");
}

// --- It closes when a level loads ---

void UIStoryRoomInfoWindow::WhenEnabled() {
    GameEntry::Event()->Subscribe<&UIStoryRoomInfoWindow::OnCloseUIEvent>(LoadNextLevelEvent::EvtId, this);
    GameEntry::Event()->Subscribe<&UIStoryRoomInfoWindow::OnCloseUIEvent>(BeforeHideUiRootEvent::EvtId, this);
}

void UIStoryRoomInfoWindow::WhenDisabled() {
    // The event component can already be gone when the window is disabled, and then there is
    // nothing to unsubscribe from.
    if (!GameEntry::Event()) return;
    GameEntry::Event()->Unsubscribe<&UIStoryRoomInfoWindow::OnCloseUIEvent>(LoadNextLevelEvent::EvtId, this);
    GameEntry::Event()->Unsubscribe<&UIStoryRoomInfoWindow::OnCloseUIEvent>(BeforeHideUiRootEvent::EvtId, this);
}

void UIStoryRoomInfoWindow::OnCloseUIEvent(Object*, EventBase* event) {
    // Either event may find the window already hidden, for instance when the other one has just
    // closed it.
    if (!gameObject()->IsActive()) return;
    Log::Message("[执行{0}事件]关闭 {1}", event->Id(), Name());
    Close();
}
