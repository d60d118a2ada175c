/*
 * Keeps the player plates in the corner of the main window current: the own player, the teammate,
 * and an invitation that stands in the teammate's place while nobody is there. Opening subscribes
 * to the player events and fills the own plate; after that EachFrame decides anew what is visible,
 * how wide the plates are and where they stand. m_teammate ties the steps together: it tells a
 * newcomer from the one already shown, holds back the invitation, and lets SetOtherInfo drop
 * answers that come too late.
 */
#include "online/UIMainLeftTopGroup.h"

#include "app/GameEntry.h"
#include "app/UIComponent.h"
#include "app/UIExtension.h"
#include "app/UINetworkIcon.h"
#include "core/Listen.h"
#include "engine/widgets/Button.h"
#include "engine/widgets/Label.h"
#include "net/BOPlayerDetailData.h"
#include "net/EventComponent.h"
#include "net/Events.h"
#include "net/GameNetPortal.h"
#include "net/PlayerService.h"
#include "net/RelayService.h"
#include "online/FriendCells.h"
#include "online/FriendService.h"
#include "online/SDKEntry.h"
#include "online/TeamService.h"
#include "online/UIMainRoleInfo.h"
#include "online/UIPlayerInfoShow.h"
#include "player/PlayerController.h"
#include "run/DataCenterComponent.h"
#include "run/GameManager.h"
#include "run/RunEvents.h"
#include "run/WhoPlays.h"

CLASS(UIMainInviteInfo, UIElementBase, m_TextDesc, m_TextBtnInvite, m_BtnInvite);
CLASS(UIMainLeftTopGroup, UIElementBase, m_MainRoleInfo, m_OtherOnlineRoleInfo, m_OtherOnfflineRoleInfo, m_InviteInfo);

using UIExtension::TextOf;
static bool IsHub() { return !GameManager::HasInstance() || GameManager::Instance()->IsFoyer(); }
static bool IsInRoom() { return GameNetPortal::IsMultiplayerMode(); }
// Who chooses or talks has something else to read there.
static bool IsFreeToWalk() {
    // With no leading player nobody is free to walk, so the invitation stays hidden outside of a
    // room.
    const PlayerController* player = LeadingPlayer();
    return player && player->AcceptingAnyInput();
}
static bool IsSingle() { return GameEntry::DataCenter()->NetGameMode() == NetGameModeEnum::SingleStory; }

// --- The invitation ---

void UIMainInviteInfo::OnStart() { m_BtnInvite->OnClick.Add<&UIMainInviteInfo::OnBtnInviteClick>(this); }

void UIMainInviteInfo::RefreshText() {
    // Without a room, he sits beside the first one; and nobody finds the room of a host without a hero.
    const bool isFound = IsAnybodyHere();
    const char* inRoom = isFound ? "#T_WAIT_MEMBER_JOIN" : "#T_ROOM_NEEDS_HERO";
    m_TextDesc->SetText(TextOf(IsInRoom() ? inRoom : "#T_ASK_ACOLYTE"));
    ShowButton(IsInRoom());
    m_TextBtnInvite->SetText(TextOf("#T_INVITE_FRIEND"));
}

// Without it the text has its room.
void UIMainInviteInfo::ShowButton(bool isShown) {
    // The width and position below are changed relative to what they are, so a second call with
    // the same state must do nothing, or the text would grow or shrink each time. Hiding a button
    // 80 wide makes the text 80 wider and moves it 40 to the right, which keeps the left edge in
    // place for a centred pivot; showing it again takes both back.
    if (m_BtnInvite->gameObject()->IsActiveSelf() == isShown) return;
    auto *text = m_TextDesc->GetComponent<LayoutRect>(), *button = m_BtnInvite->GetComponent<LayoutRect>();
    const float more = isShown ? -button->Width() : button->Width();
    m_BtnInvite->gameObject()->SetActive(isShown);
    text->SetWidth(text->Width() + more);
    text->SetAnchoredPosition(text->AnchoredPosition() + Vector2(more / 2, 0));
}

void UIMainInviteInfo::OnBtnInviteClick() {
    if (IsAnybodyHere())
        GameEntry::UI()->OpenWindow(UIWindowId::MyFriend);
    else
        UIExtension::ShowTextOf("#T_NEW_FLY_TIPS_40");
}

// --- Coming and going ---

LISTEN(RunEvents::Continued, [] {
    if (auto* roles = FindFirst<UIMainLeftTopGroup>()) roles->UpdataRoleShow();
});

void UIMainLeftTopGroup::OnAwake() {
    m_OtherOnlineRoleInfo->Hide();
    m_OtherOnfflineRoleInfo->Hide();
    m_InviteInfo->Hide();
    // The own plate and the online one get a handler; the offline one gets none. The id they hand
    // over is the one last given to SetObjectId.
    m_MainRoleInfo->BindCallback(
        UIMainRoleInfo::ITEM_CLICK,
        std::function<void(std::string)>([this](const std::string& id) { OnSelfRoleClick(id); }));
    m_OtherOnlineRoleInfo->BindCallback(
        UIMainRoleInfo::ITEM_CLICK,
        std::function<void(std::string)>([this](const std::string& id) { OnOtherRoleClick(id); }));
}

void UIMainLeftTopGroup::OnOpen() {
    EventComponent* events = GameEntry::Event();
    events->Subscribe<&UIMainLeftTopGroup::OnTeamPlayersDetailUpdate>(TeamPlayersDetailUpdateEvent::EvtId, this);
    events->Subscribe<&UIMainLeftTopGroup::UpdateNickName>(PlayersDetailUpdateEvent::EvtId, this);
    OpenUI();
}

void UIMainLeftTopGroup::OnClose() {
    EventComponent* events = GameEntry::Event();
    events->Unsubscribe<&UIMainLeftTopGroup::OnTeamPlayersDetailUpdate>(TeamPlayersDetailUpdateEvent::EvtId, this);
    events->Unsubscribe<&UIMainLeftTopGroup::UpdateNickName>(PlayersDetailUpdateEvent::EvtId, this);
    // Forgetting him makes whoever is there at the next opening count as new, so that his plates
    // are filled again, and lets CheckInviteInfoShow decide about the invitation again.
    m_teammate.reset();
}

void UIMainLeftTopGroup::OpenUI() {
    m_InviteInfo->OnOpen();
    const BOPlayerDetailData* self = PlayerService::Instnace()->GetSelfPlayerDetailData();
    // Without the own player's data the plates stay as they are; the invitation already has its
    // text by then.
    if (!self) return;
    m_MainRoleInfo->SetObjectId(self->ObjectId);
    m_MainRoleInfo->SetRoleLv(self->KeyLevel);
    UpdataRoleShow();
    if (!IsSingle()) return;
    m_OtherOnlineRoleInfo->Hide();
    m_OtherOnfflineRoleInfo->Hide();
    m_InviteInfo->Hide();
}

// --- The own player ---

void UIMainLeftTopGroup::UpdataRoleShow() {
    // Also reached from WhenEnabled and when a run continues, which may be before the own data is
    // there.
    if (!PlayerService::m_SelfDetailData) return;
    UpdateNickName(nullptr, nullptr);
    m_MainRoleInfo->SetAvatar(PlayerService::SelfPlayerAvatar());
    UpdateSelfPing();
}

// Both an event handler and a plain call from UpdataRoleShow, which passes nulls; so neither
// argument may be used here.
void UIMainLeftTopGroup::UpdateNickName(Object*, EventBase*) {
    const std::string name = PlayerService::SelfPlayerNickName();
    m_MainRoleInfo->SetRoleName(name.empty() ? "XXXX" : name);
}

void UIMainLeftTopGroup::UpdateSelfPing() {
    const int ping = RelayService::Instnace()->GetCurrentRTT();
    m_MainRoleInfo->SetNetState(ping);
    RelayService::Instnace()->SetSelfPing(ping);
}

// --- The teammate ---

void UIMainLeftTopGroup::EachFrame() {
    static constexpr float kInterval = 10;
    // Alone and without an account, a player is nobody in particular.
    UIExtension::AutoSetActive(m_MainRoleInfo->gameObject(),
                               SDKEntry::HasService() || GameNetPortal::IsMultiplayerMode());
    // The order matters: the invitation is decided first, then the teammate is recognised and his
    // plates switched, then all are laid out. The end of this method has the last word on
    // visibility.
    CheckInviteInfoShow();
    RefreshOtherInfo();
    ShowOrHideOtherInfo();
    MakeRoomForNames();
    // Unscaled, so that the own ping is still renewed every ten seconds while game time is slowed
    // or stopped.
    timer += Time::UnscaledDeltaTime();
    if (timer >= kInterval) {
        timer = 0;
        UpdateSelfPing();
    }
    if (RelayService::Instnace()->GetTeammatePing() != m_teammatePing) UpdateTeammatePing();
    // An invitation that is shown takes the teammate's place, even if ShowOrHideOtherInfo has just
    // switched one of his plates on.
    if (!m_InviteInfo->IsShow()) return;
    m_OtherOnlineRoleInfo->Hide();
    m_OtherOnfflineRoleInfo->Hide();
}

void UIMainLeftTopGroup::CheckInviteInfoShow() {
    if ((GameNetPortal::IsMultiplayerMode() && !IsHub()) || IsSingle()) return m_InviteInfo->Hide();
    // Once somebody has been here, the invitation is left as it is; if he drops out, his offline
    // plate may keep the place.
    if (m_teammate) return;
    const bool isAlone = RelayService::Instnace()->GetCurrentRoomPlayerCount() <= 1 && !GameNetPortal::IsViceClient();
    // In a room the invitation shows whenever the player is alone; without one, only while the
    // hero can walk freely.
    UIExtension::AutoSetActive(m_InviteInfo->gameObject(), isAlone && (IsInRoom() || IsFreeToWalk()));
    m_InviteInfo->RefreshText();
}

// One may have left, and another come.
void UIMainLeftTopGroup::RefreshOtherInfo() {
    if (!GameNetPortal::IsMultiplayerMode()) return;
    const std::optional<PlayerData> other = PlayerService::Instnace()->GetOtherPlayerData();
    // An unset m_teammate equals no id, so the first teammate gets through. The same one is not
    // loaded again in later frames, nor when he returns, as m_teammate outlasts his leaving.
    if (!other || m_teammate == other->ObjectId) return;
    m_teammate = other->ObjectId;
    for (const Ref<UIMainRoleInfo>& role : {m_OtherOnlineRoleInfo, m_OtherOnfflineRoleInfo})
        role->m_Icon->LoadImageByWeb("");
    SetOtherInfo();
}

void UIMainLeftTopGroup::ShowOrHideOtherInfo() {
    if (!GameNetPortal::IsMultiplayerMode()) return;
    // At most one of the two plates is switched on: with two players the online one; if the count
    // falls to one, the offline one, as long as a teammate is known and the relay service doesn't
    // report the player as alone.
    const bool isThere = RelayService::Instnace()->GetCurrentRoomPlayerCount() >= 2;
    UIExtension::AutoSetActive(m_OtherOnlineRoleInfo->gameObject(), isThere);
    const bool isPlaceKept = !isThere && m_teammate && !RelayService::Instnace()->IsAlone();
    UIExtension::AutoSetActive(m_OtherOnfflineRoleInfo->gameObject(), isPlaceKept);
}

static bool IsChoosing() { return GameManager::HasInstance() && GameManager::Instance()->IsSelectingCharacter; }

// In the hub; on floors hearts stand beside them. What is told of the heroes to choose from begins right below the own
// player, so the teammate stands beside him meanwhile, left of the money.
void UIMainLeftTopGroup::MakeRoomForNames() {
    constexpr float kWidest = 640, kGap = 8, kBeforeMoney = 0.8f;
    auto* group = GetComponent<LayoutRect>();
    const bool isBeside = IsChoosing();
    // The space from the group's left edge to the money. In a parent 1920 wide with the group at
    // 20, it is 1920 * 0.8 - 20 = 1516, so each of two plates side by side may take (1516 - 8) / 2
    // = 754.
    const float room = group->ParentRect()->Width() * kBeforeMoney - group->AnchoredPosition().x;
    const UIMainRoleInfo* roles[] = {m_MainRoleInfo, m_OtherOnlineRoleInfo, m_OtherOnfflineRoleInfo};
    float width = group->Width();
    for (const UIMainRoleInfo* role : roles)
        if (IsHub()) width = std::max(width, role->WholeWidth());
    // All plates share one width: in the hub that of the longest name, but at least the group's
    // own, and then capped. With a group of 300 and names that need 420 and 350, all become 420.
    width = std::min(width, isBeside ? (room - kGap) / 2 : kWidest);
    for (const UIMainRoleInfo* role : roles) role->GetComponent<LayoutRect>()->SetWidth(width);
    const Vector2 beside(width + kGap, 0), below(0, -m_MainRoleInfo->GetComponent<LayoutRect>()->Height() - kGap);
    const bool isOwnShown = m_MainRoleInfo->gameObject()->IsActiveSelf();
    const Component* others[] = {m_OtherOnlineRoleInfo, m_OtherOnfflineRoleInfo, m_InviteInfo};
    for (const Component* other : others) {
        auto* rect = other->GetComponent<LayoutRect>();
        // beside.x already contains the gap, so this asks whether both widths together stay below
        // the room: 754 + 754 = 1508 is less than 1516. The invitation has a width of its own and
        // goes below if it doesn't fit.
        const bool fitsBeside = isBeside && beside.x + rect->Width() < room + kGap;
        const bool takesOwnPlace = other == m_InviteInfo && !isOwnShown;
        rect->SetAnchoredPosition(fitsBeside ? beside : takesOwnPlace ? Vector2() : below);
    }
}

void UIMainLeftTopGroup::UpdateTeammatePing() {
    constexpr int kNone = 1000;
    // Remembered so that EachFrame calls this again only when the value differs. An unknown ping
    // is shown as 1000, which SetInfo puts in its worst level.
    m_teammatePing = RelayService::Instnace()->GetTeammatePing();
    for (const Ref<UIMainRoleInfo>& role : {m_OtherOnlineRoleInfo, m_OtherOnfflineRoleInfo})
        role->SetNetState(m_teammatePing.value_or(kNone));
}

Task<> UIMainLeftTopGroup::SetOtherInfo() {
    // The window may be gone when the answers arrive, so this handle is checked before any member
    // is touched again.
    const Ref<UIMainLeftTopGroup> self = this;
    const std::optional<PlayerData> other = PlayerService::Instnace()->GetOtherPlayerData();
    if (!other) co_return;
    const auto show = [&](const std::string& avatar, const BOPlayerDetailData* record) {
        for (const Ref<UIMainRoleInfo>& role : {m_OtherOnlineRoleInfo, m_OtherOnfflineRoleInfo}) {
            role->SetAvatar(avatar);
            role->SetRoleName(other->PlayerName);
            role->SetObjectId(other->ObjectId);
            if (record) role->SetRoleLv(record->KeyLevel);
        }
        UpdateTeammatePing();
    };
    // Name and id appear at once, while avatar and level are still being fetched; without a record
    // the level is left alone.
    show("", nullptr);
    const std::string avatar = co_await TeamService::Instnace()->GetAvatarInTeamByObjectId(other->ObjectId);
    const Ref<BOPlayerDetailData> record = co_await TeamService::Instnace()->GetPlayerDetailDataInTeam(other->ObjectId);
    // If B has replaced A during the wait, or the group was closed, m_teammate no longer matches
    // and A's answers are dropped instead of landing on B's plate.
    if (self && m_teammate == other->ObjectId) show(avatar, record);
}

// --- Their cards ---

static bool TellOfMissingService() {
    if (SDKEntry::HasService()) return false;
    UIExtension::OpenFlyTextWindow(GameEntry::UI(), SDKEntry::NoServiceText());
    return true;
}

void UIMainLeftTopGroup::OnSelfRoleClick(const std::string& objectId) {
    if (TellOfMissingService()) return;
    UIPlayerInfoShow::OpenFor(PlayerInfoShowWindowType::SelfPlayer, objectId, PlayerService::SelfPlayerAvatar(), true,
                              FriendService::recordSelfState);
}

// The id is taken by value, because the coroutine still needs it after the wait, when the caller's
// string may be gone.
Task<> UIMainLeftTopGroup::OnOtherRoleClick(std::string objectId) {
    if (TellOfMissingService()) co_return;
    const std::string avatar = co_await TeamService::Instnace()->GetAvatarInTeamByObjectId(objectId);
    UIPlayerInfoShow::OpenFor(PlayerInfoShowWindowType::Teamate, objectId, avatar, true,
                              static_cast<int>(FriendState::InBattle));
}
