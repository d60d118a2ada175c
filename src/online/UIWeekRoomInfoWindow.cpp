/*
 * Shows a form for a room of the weekly challenge and sends it to the room service, to create a
 * room or to change one, as OpenMode says. OnOpen copies the mode and the least level out of the
 * window data; the toggles and the level panel change these copies, while password and description
 * stay in their input fields until Request gathers all four. The answer arrives later in a
 * callback: success closes the window, failure shows a tip and leaves the form open.
 */
#include "online/UIWeekRoomInfoWindow.h"

#include "app/GameEntry.h"
#include "app/UIExtension.h"
#include "app/UIToggleCustom.h"
#include "core/WaitingSign.h"
#include "engine/math/Random.h"
#include "engine/widgets/Button.h"
#include "engine/widgets/Image.h"
#include "engine/widgets/InputField.h"
#include "engine/widgets/Label.h"
#include "engine/widgets/Selection.h"
#include "net/EventComponent.h"
#include "net/Events.h"
#include "net/PlayerService.h"
#include "net/RoomRequests.h"
#include "online/ChallengeWords.h"
#include "online/RoomService.h"
#include "online/UIWeekRoomInfoLevelSelectPanel.h"

CLASS(UIWeekRoomInfoWindowData, Object);
CLASS(UIWeekInfoWordCellView, Component, m_Icon, m_TextName);
CLASS(UIWeekRoomInfoWindow, UILevelWindowBase, m_TextTitleMain, m_TextTitleSub1, m_TextTitleSub2, m_TextTitleSub3,
      m_TextTitleSub4, m_TextTitleSub5, m_TextMyLv, m_TextMinLv, m_TextBtnCancel, m_TextBtnCreate, m_InputPassword,
      m_InputDesc, m_BtnMinLvSelect, m_BtnCancel, m_BtnCreate, m_LockGo, m_ToggleModeList, m_WordContainer, wordCell,
      m_LevelSelectPanel);

using UIExtension::TextOf;
// The pattern comes from the game's texts at run time, so fmt can't check it while compiling;
// fmt::runtime is needed for that. A translation has to keep a placeholder that fits one number.
static std::string LevelText(int level) { return Format(fmt::runtime(TextOf("#T_NUMBER_LEVEL")), level); }

void UIWeekInfoWordCellView::SetInfo(int wordId) {
    m_TextName->SetText(ChallengeWords::NameOf(wordId));
    m_Icon->SetSprite(ChallengeWords::PictureOf(wordId));
}

// --- Coming and going ---

void UIWeekRoomInfoWindow::OnStart() {
    m_BtnMinLvSelect->OnClick.Add<&UIWeekRoomInfoWindow::OnBtnMinLvSelectClick>(this);
    m_BtnCancel->OnClick.Add<&UIWindowBase::Close>(this);
    m_BtnCreate->OnClick.Add<&UIWeekRoomInfoWindow::OnBtnCreateClick>(this);
    for (UIToggleCustom* toggle : m_ToggleModeList) {
        toggle->onValueChange.Add<&UIWeekRoomInfoWindow::OnToggleChange>(this);
        // A click calls TurnOn instead of flipping the toggle, so a second click on the chosen
        // mode doesn't ask to switch it off.
        toggle->GetComponent<Button>()->OnClick.Add<&UIToggleCustom::TurnOn>(toggle);
    }
    m_LevelSelectPanel->BindCallback(UIWeekRoomInfoLevelSelectPanel::SELECT_ITEM,
                                     std::function<void(int)>([this](int level) { OnSelectMinLevel(level); }));
}

void UIWeekRoomInfoWindow::OnOpen(const UIWindowData& data) {
    UILevelWindowBase::OnOpen(data);
    // Without data, or with an object of another type, the defaults apply: a new room for one
    // player, least level 1, no password.
    m_WinData = data.empty() ? nullptr : As<UIWeekRoomInfoWindowData>(data[0].GetObject());
    if (!m_WinData) m_WinData = New<UIWeekRoomInfoWindowData>();
    // Both copies have to be set before FillForm, which picks the toggle by m_CurMode and shows
    // m_CurMinLevel.
    m_CurMode = m_WinData->PlayerMode;
    m_CurMinLevel = m_WinData->MinLv;
    ShowTexts();
    ShowWords();
    FillForm();
    // The window can be opened again, and the level panel may still be showing from the last time.
    m_LevelSelectPanel->Hide();
}

void UIWeekRoomInfoWindow::OnFocus() { Selection::Select(m_BtnCreate); }

// --- The form ---

void UIWeekRoomInfoWindow::ShowTexts() {
    const std::pair<Label*, const char*> texts[] = {
        {m_TextTitleMain, "#T_WEEK_CHALLENGE"}, {m_TextTitleSub1, "#T_WEEK_KEY"},
        {m_TextTitleSub2, "#T_CUR_WEEK_WORDS"}, {m_TextTitleSub3, "#T_ROOM_LEVEL_LIMIT"},
        {m_TextTitleSub4, "#T_ROOM_PASSWORD"},  {m_TextTitleSub5, "#T_DESCRIPTION"},
        {m_TextBtnCancel, "#T_BTN_NO"}};
    for (const auto& [label, key] : texts) label->SetText(TextOf(key));
    const bool isNew = m_WinData->OpenMode == UIWeekRoomInfoWindowData::kCreate;
    m_TextBtnCreate->SetText(TextOf(isNew ? "#T_CREATE" : "#T_CONFIRM"));
    m_InputPassword->placeholder->GetComponent<Label>()->SetText(TextOf("#T_INPUT_PASSWORD"));
    static constexpr const char* kModes[] = {"#T_SINGLE", "#T_DOUBLE"};
    // The first toggle gets 1 and the second 2, which is the number that Request sends as
    // MaxPlayers. The smaller of the two sizes keeps the loop inside both lists. This has to run
    // before FillForm compares the toggles' data with the mode.
    for (size_t i = 0; i < std::min(m_ToggleModeList.size(), std::size(kModes)); ++i) {
        m_ToggleModeList[i]->SetData(static_cast<int>(i) + 1);
        m_ToggleModeList[i]->SetText(TextOf(kModes[i]));
    }
}

void UIWeekRoomInfoWindow::ShowWords() {
    // The cells of the last opening go first, or the words would pile up in the container.
    for (UIWeekInfoWordCellView* old : m_WordContainer->gameObject()->GetComponentsInChildren<UIWeekInfoWordCellView>())
        old->gameObject()->Destroy();
    for (int word : m_WinData->WordIdList) {
        GameObject* cell = GameObject::Instantiate(wordCell->gameObject(), m_WordContainer);
        // Switched on explicitly, so the template itself can stay hidden.
        cell->SetActive(true);
        cell->GetComponent<UIWeekInfoWordCellView>()->SetInfo(word);
    }
}

void UIWeekRoomInfoWindow::FillForm() {
    m_InputPassword->SetText(m_WinData->Password);
    m_InputDesc->SetText(m_WinData->Desc);
    m_TextMyLv->SetText(LevelText(m_WinData->MyLv));
    ShowMinLevel();
    // The lock follows the password that the window was opened with.
    m_LockGo->SetActive(!m_WinData->Password.empty());
    // With mode 2 the first toggle goes off and the second on. If this raises the change event,
    // OnToggleChange only writes the same mode back.
    for (UIToggleCustom* toggle : m_ToggleModeList) toggle->SetIsOn(toggle->Data() == m_CurMode);
}

void UIWeekRoomInfoWindow::ShowMinLevel() { m_TextMinLv->SetText(LevelText(m_CurMinLevel)); }

void UIWeekRoomInfoWindow::OnToggleChange(int data, bool isOn) {
    // Only a toggle that goes on decides the mode. The return also ends the matter when switching
    // the others off below raises further events.
    if (!isOn) return;
    m_CurMode = data;
    for (UIToggleCustom* toggle : m_ToggleModeList)
        if (toggle->Data() != data) toggle->SetIsOn(false);
}

void UIWeekRoomInfoWindow::OnBtnMinLvSelectClick() { m_LevelSelectPanel->SetData(m_CurMinLevel); }

// The level panel stays open after a choice, so this may run several times; the last level counts.
void UIWeekRoomInfoWindow::OnSelectMinLevel(int curMinLv) {
    m_CurMinLevel = curMinLv;
    ShowMinLevel();
}

// --- What the player wants ---

void UIWeekRoomInfoWindow::OnBtnCreateClick() {
    Log::Message("发送创建房间请求！");
    // Every OpenMode other than kCreate sends an update.
    m_WinData->OpenMode == UIWeekRoomInfoWindowData::kCreate ? SendCreateRoomReq() : SendUpdateRoomReq();
}

// Gathers the four values that both requests need. SendCreateRoomReq adds the host, the room's
// name and whether it is private.
CreateWeekChallengeRoomReqData UIWeekRoomInfoWindow::Request() const {
    CreateWeekChallengeRoomReqData request;
    request.MaxPlayers = m_CurMode;
    request.Password = m_InputPassword->text;
    request.MinLevel = m_CurMinLevel;
    request.Desc = m_InputDesc->text;
    return request;
}

void UIWeekRoomInfoWindow::SendCreateRoomReq() {
    CreateWeekChallengeRoomReqData request = Request();
    request.HostPlayerId = PlayerService::SelfPlayerObjectId();
    request.HostPlayerName = PlayerService::SelfPlayerNickName();
    // The number is random and not checked against other rooms, so a name doesn't identify a room.
    request.RoomName = Format("挑战房-{0}", Random::Range(0, 10000));
    // A room is private exactly when it has a password.
    request.IsPrivate = !request.Password.empty();
    // The answer comes after this method has returned, so the callback holds its own Ref and tests
    // it before use. The waiting sign is a part of the callback too and lasts as long as that
    // does.
    Ref<UIWeekRoomInfoWindow> self = this;
    RoomService::Instnace()->CreateWeekChallengeRoom(request, [self, waiting = WaitingSign()](bool isSuc) {
        if (self) self->CreateRoomResult(isSuc);
    });
}

void UIWeekRoomInfoWindow::CreateRoomResult(bool isSuc) {
    if (!isSuc) return UIExtension::ShowTextOf("#T_CREATE_FAIL_TIPS");
    // The event goes out before the window closes, with the window as its sender. An update fires
    // none.
    GameEntry::Event()->Fire(this, New<CreateRoomSuccessEvent>());
    Close();
}

void UIWeekRoomInfoWindow::SendUpdateRoomReq() {
    Ref<UIWeekRoomInfoWindow> self = this;
    RoomService::Instnace()->UpdateWeekChallengeRoom(Request(), [self, waiting = WaitingSign()](bool isSuc) {
        if (self) self->UpdateRoomResult(isSuc);
    });
}

void UIWeekRoomInfoWindow::UpdateRoomResult(bool isSuc) {
    isSuc ? Close() : UIExtension::ShowTextOf("#T_UPDATE_FAIL_TIPS");
}
