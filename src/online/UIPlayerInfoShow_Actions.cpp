/*
 * Carries out the buttons on a player's card: kicking, befriending, unfriending, inviting,
 * renaming the player himself and saving a picture. Most of the work waits for a service, during
 * which the card can close or show someone else; so tasks take their strings by value, and those
 * that need the card afterwards keep a Ref named self and test it first. A rename goes from
 * ChangeNickNameBtn_OnClick through BeginNickName to a screen keyboard that OnUpdate polls; a
 * finished text passes DealInput and a confirmation before ChangeNickName sends it.
 */
#include "app/GameEntry.h"
#include "app/UIComponent.h"
#include "app/UIExtension.h"
#include "core/CoroutineComponent.h"
#include "engine/gfx/Camera.h"
#include "engine/gfx/Texture.h"
#include "engine/platform/ScreenKeyboard.h"
#include "engine/widgets/Label.h"
#include "net/EventComponent.h"
#include "net/Events.h"
#include "net/PeerVersion.h"
#include "net/PlayerDetailStatisticsService.h"
#include "net/PlayerService.h"
#include "online/CaptureScreenUtil.h"
#include "online/FriendCells.h"
#include "online/FriendService.h"
#include "online/GameSaveService.h"
#include "online/IMService.h"
#include "online/RoomService.h"
#include "online/SDKEntry.h"
#include "online/TextCheckService.h"
#include "online/UIPlayerInfoShow.h"
#include "run/DataCenterComponent.h"
#include "run/GameManager.h"
#include "run/WhoPlays.h"

using UIExtension::ShowTextOf;
using UIExtension::TextOf;

// --- Friends and the room ---

void UIPlayerInfoShow::OutRoom_OnClick() {
    // The id comes from PlayerService, not from the card's ObjectId; without another player
    // nothing is sent.
    if (const std::optional<PlayerData> other = PlayerService::Instnace()->GetOtherPlayerData())
        RoomService::Instnace()->KickedPlayerInRoom(other->TransportId);
}

void UIPlayerInfoShow::AddFriend_OnClick() { AddFriend(m_WindowData->ObjectId); }

Task<> UIPlayerInfoShow::AddFriend(std::string objectId) {
    const Ref<UIPlayerInfoShow> self = this;
    try {
        co_await FriendService::Instnace()->SendAddFriendRequest(objectId);
    } catch (const std::exception& error) {
        // A failed request ends the task here, so the card stays open and the text about success
        // isn't shown.
        Log::Message("{0}", error.what());
        co_return ShowTextOf("#T_NEW_FLY_TIPS_54");
    }
    ShowTextOf("#T_ADD_FRIEND_SENT_TIPS");
    // Only a card from the search closes by itself, and only if it still shows the player who was
    // asked. The test of self comes first, as the members can't be read once the card is gone.
    if (self && m_WindowData->ObjectId == objectId &&
        m_WindowData->WindowType == PlayerInfoShowWindowType::SearchPlayer)
        Close();
}

void UIPlayerInfoShow::Remove_OnClick() { RemoveFriend(m_WindowData->ObjectId); }

Task<> UIPlayerInfoShow::RemoveFriend(std::string objectId) {
    const Ref<UIPlayerInfoShow> self = this;
    co_await FriendService::Instnace()->SendDeleteFriend(objectId);
    // The event's sender and m_WindowData below both need a card that still exists.
    if (!self) co_return;
    GameEntry::Event()->Fire(this, New<FriendListChangeEvent>());
    if (m_WindowData->ObjectId == objectId) Close();
    ShowTextOf("#T_DELETE_FRIEND_TIPS");
}

void UIPlayerInfoShow::Invite_OnClick() {
    if (const RelayRoom* room = RoomService::Instnace()->GetCurrentRoom(); room && room->MaxPlayers == 1)
        return ShowTextOf("#T_ROOM_FOR_ONE");
    if (!IsAnybodyHere()) return ShowTextOf("#T_NEW_FLY_TIPS_40");
    if (GameEntry::DataCenter()->NetGameMode() == NetGameModeEnum::SingleStory)
        return ShowTextOf("#T_NEW_WINDOW_TIPS_4");
    // Copied before Close, so the invitation doesn't depend on what becomes of the card's data.
    // InviteToTeam in turn reads no member of the card.
    const std::string objectId = m_WindowData->ObjectId;
    Close();
    InviteToTeam(objectId);
}

Task<> UIPlayerInfoShow::InviteToTeam(std::string objectId) {
    // Asks for the friend and his state anew, since the State the card was opened with may be out
    // of date by now.
    const std::optional<SDKFriendInfo> info = co_await FriendService::Instnace()->GetFriendInfo(objectId);
    if (!info) co_return ShowTextOf("#T_NEW_FLY_TIPS_16");
    if (co_await FriendService::GetFriendState(info) != static_cast<int>(FriendState::Online))
        co_return ShowTextOf("#T_NEW_FLY_TIPS_15");
    // The room is looked up after both waits, because it may have been left meanwhile.
    const RoomService* room = RoomService::Instnace();
    if (room->GetCurrentRoomID().empty()) co_return ShowTextOf("#T_NEW_WINDOW_TIPS_4");
    const int mode = static_cast<int>(GameEntry::DataCenter()->NetGameMode());
    // The strings carry no field names, so they can be told apart only by their order: own id, own
    // nickname, room id, room password, mode as a number, own peer version.
    IMService::Instnace()->SendCustomProtoMessage(
        objectId, IMMessageId::InviteToTeam,
        {PlayerService::SelfPlayerObjectId(), PlayerService::SelfPlayerNickName(), room->GetCurrentRoomID(),
         room->GetCurrentRoomPassword(), std::to_string(mode), std::to_string(PeerVersion::Own())});
}

// --- The own name ---

void UIPlayerInfoShow::ChangeNickNameBtn_OnClick() {
    if (!SDKEntry::IsUsedWirrowLogin()) return ShowTextOf("#T_NICK_NAME_CHANGE_NOT_TIPS");
    BeginNickName();
}

Task<> UIPlayerInfoShow::BeginNickName() {
    const Ref<UIPlayerInfoShow> self = this;
    // The name can be changed once: ChangeNickName sets this mark after a success, and from then
    // on the keyboard no longer opens.
    if (co_await FriendService::Instnace()->GetSelfHaveChangeName()) co_return ShowTextOf("#T_NEW_FLY_TIPS_6");
    if (self && gameObject()->IsActive())
        touchScreenKeyboard =
            ScreenKeyboard::Open("", playerName->ScreenArea(), ScreenKeyboardLayout::ASCIICapable, true);
}

void UIPlayerInfoShow::OnUpdate() {
    UILevelWindowBase::OnUpdate();
    if (!touchScreenKeyboard) return;
    // While the keyboard is up, the label mirrors what is being typed.
    if (touchScreenKeyboard->Status() == ScreenKeyboardStatus::Visible)
        return playerName->SetText(touchScreenKeyboard->ShownText());
    // Text and status are read before DropKeyboard, which lets go of the keyboard and puts the old
    // name back on the label. Only Done leads on to DealInput; another status just leaves the old
    // name.
    const std::string written = touchScreenKeyboard->Text();
    const bool isDone = touchScreenKeyboard->Status() == ScreenKeyboardStatus::Done;
    DropKeyboard();
    if (isDone) DealInput(written);
}

void UIPlayerInfoShow::WhenFocused(bool isFocused) {
    // What was typed is lost here: with the keyboard gone, OnUpdate has nothing left to pass to
    // DealInput.
    if (isFocused) DropKeyboard();
}

void UIPlayerInfoShow::DropKeyboard() {
    if (!touchScreenKeyboard) return;
    if (touchScreenKeyboard->Status() == ScreenKeyboardStatus::Visible) touchScreenKeyboard->Close();
    touchScreenKeyboard = nullptr;
    // Takes typed but unconfirmed letters off the label. Before the details have arrived there is
    // no name to go back to, and the label is left as it is.
    if (m_WindowData->DetailData) playerName->SetText(m_WindowData->DetailData->NickName);
}

Task<> UIPlayerInfoShow::DealInput(std::string content) {
    if (content.empty()) co_return;
    const Ref<UIPlayerInfoShow> self = this;
    const std::string name = co_await TextCheckService::Instnace()->TextCheckQuery(content, TextCheckSceneType::Info);
    if (!self) co_return;
    // An empty answer or one with a star in it counts as refused. Otherwise the text that came
    // back from the check is used from here on, not the one that was typed.
    if (name.empty() || name.find('*') != std::string::npos) co_return ShowTextOf("#T_NICK_NAME_CHANGE_FAIL_TIPS");
    UIExtension::OpenCommonConfirmWindow(
        GameEntry::UI(), TextOf("#T_TIPS"), TextOf("#T_NICK_NAME_CHANGE_TIPS"),
        [self, name] {
            // The confirmation can come long after this task has ended, so the card is tested once
            // more.
            if (self) self->ChangeNickName(name);
        },
        [] {});
}

Task<> UIPlayerInfoShow::ChangeNickName(std::string name) {
    const Ref<UIPlayerInfoShow> self = this;
    // The name first: if that fails, the only change isn't used up.
    try {
        if (const std::optional<SDKUser> user = co_await SDKEntry::ChangeNickName(name))
            PlayerService::Instnace()->ChangeSelfNickName(user->ObjectId, user->nickname, user->avatar);
    } catch (const std::exception& refusal) {
        co_return UIExtension::OpenFlyTextWindow(GameEntry::UI(), TextOf(refusal.what(), refusal.what()));
    }
    co_await FriendService::Instnace()->SetSelfHaveChangeName(true);
    PlayerDetailStatisticsService::Instnace()->SendNickNameChange(name);
    // The mark and the statistics above don't depend on the card; only the label and its data do.
    if (self) {
        // DropKeyboard restores the label from here, so without this line a later drop would bring
        // the old name back.
        if (m_WindowData->DetailData) m_WindowData->DetailData->NickName = name;
        playerName->SetText(name);
    }
    ShowTextOf("#T_NICK_NAME_CHANGE_SUCCESS");
}

// --- A picture of the card ---

void UIPlayerInfoShow::ShareBtn_OnClick() { GameEntry::Coroutine()->Run(CaptureAndSavePNG()); }

FreeRoutine UIPlayerInfoShow::CaptureAndSavePNG() {
    const Ref<Camera> camera = GameEntry::UI()->m_UICamera;
    if (!camera) {
        Log::Message("截图失败,相机未找到.");
        co_return;
    }
    co_await FrameEnd();
    const std::string path = GameSaveService::Instnace()->GetSaveFilePath();
    // The area is fixed at 1920 by 1080, whatever the size of the display. Only a file that was
    // really saved goes on to the platform's scan.
    if (!CaptureScreenUtil::CaptureScreenAndSave(camera, {0, 0, 1920, 1080}, path))
        co_return ShowTextOf("#T_NEW_FLY_TIPS_10");
    PlatformNativeUtil::ScanFile({path});
    Log::Message("截图保存完成！{0}", path);
    ShowTextOf("#T_NEW_FLY_TIPS_2");
}
