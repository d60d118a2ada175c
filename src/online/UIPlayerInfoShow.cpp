/*
 * Gathers what is known of one player and shows it on a card, with buttons that suit how he stands
 * to the one looking. OpenFor collects the window data, waits for the profile and opens the
 * window; OnOpen takes the data over, writes the fixed titles and has Init fill in the rest. The
 * invite and room buttons are settled at once, while the question whether he is a friend goes to
 * the service and is answered later. When a friend request is accepted with the card open, that
 * question is put again.
 */
#include "online/UIPlayerInfoShow.h"

#include "app/GameEntry.h"
#include "app/TextUtility.h"
#include "app/UIAtlasComponent.h"
#include "app/UIComponent.h"
#include "app/UIExtension.h"
#include "app/UINetworkIcon.h"
#include "core/WaitingSign.h"
#include "engine/gfx/Sprite.h"
#include "engine/widgets/Button.h"
#include "engine/widgets/Image.h"
#include "engine/widgets/Label.h"
#include "input/InputManagerEx.h"
#include "net/EventComponent.h"
#include "net/Events.h"
#include "net/GameNetPortal.h"
#include "net/PlayerService.h"
#include "online/FriendCells.h"
#include "online/FriendService.h"
#include "online/RoomService.h"
#include "online/TeamService.h"
#include "render/spkSpriteCollectionData.h"
#include "run/DataCenterComponent.h"
#include "run/GameManager.h"
#include "ui/GameUIRoot.h"

CLASS(UIPlayerInfoShow, UILevelWindowBase, playerName, playerStateText, tipsText, playerIcon, playerStateImage,
      playerStateSprite, StateNode, KeyNode, keyLevel, gameTimeTitle, gameingTime, gameSucceedTitle, gameSucceedCount,
      gameSucceedShortTitle, gameSucceedShortTime, commonUsedPlayerTitle, commonUsedWeaponTitle, commonUsedPropTitle,
      commonUsedPlayer, commonUsedWeapon, commonUsedProp, characterPictures, commonUsedPlayerSprite, miniTitle,
      unlockWeaponCountTitle, unlockWeaponCount, unlockPropCountTitle, unlockPropCount, unlockEnemyCountTitle,
      unlockEnemyCount, unlockAchievementCountTitle, unlockAchievementCount, unlockPlayerCountTitle, unlockPlayerCount,
      unlockSkinCountTitle, unlockSkinCount, group1, group2, group3, group4, outRoomBtn, addFriendBtn, closePanelBtn,
      goBackBtn, inviteBtn, removeBtn, goBack3Btn, changeNickNameBtn, shareBtn, goBack4Btn, addFriend4Btn, closeBtn);

using UIExtension::TextOf;

// The strings come by value: the row that was clicked may be reused or gone while this waits.
Task<> UIPlayerInfoShow::OpenFor(PlayerInfoShowWindowType type, std::string objectId, std::string iconUrl,
                                 bool isOnline, int state) {
    const WaitingSign waiting;
    auto data = New<UIPlayerInfoShowWindowData>();
    data->WindowType = type;
    // Copied and not moved like the address, since the id is needed again below.
    data->ObjectId = objectId;
    data->IconUrl = std::move(iconUrl);
    data->IsOnline = isOnline;
    data->State = state;
    const bool isOfRoom = type == PlayerInfoShowWindowType::SelfPlayer || type == PlayerInfoShowWindowType::Teamate;
    // For oneself and a teammate the team is asked first.
    if (isOfRoom) data->DetailData = co_await TeamService::Instnace()->GetPlayerDetailDataInTeam(objectId);
    // The first request for a friend or somebody found, and the second try for a teammate whose
    // team had no details. It may bring nothing either; the card opens all the same, and Init
    // deals with that.
    if (!data->DetailData) data->DetailData = co_await PlayerService::Instnace()->GetTargetPlayerData(objectId);
    // Asked after the waits, so that it holds for the moment of opening.
    data->IsInRoom = TeamService::Instnace()->IsInTeam(objectId);
    // The UI may have been taken down while the answers were on their way.
    if (!GameEntry::UI()) co_return;
    // Goes by number, so PlayerInfoModeType has to keep the same values as the game mode.
    data->modleType = static_cast<PlayerInfoModeType>(GameEntry::DataCenter()->NetGameMode());
    GameEntry::UI()->OpenWindow(UIWindowId::PlayerInfoShow, {data.Get()});
}

// --- Coming and going ---

void UIPlayerInfoShow::OnStart() {
    UILevelWindowBase::OnStart();
    // The handlers are added once and stay, unlike the subscription in OnOpen, which ends with
    // each closing.
    for (const Ref<Button>& button : {closePanelBtn, closeBtn, goBackBtn, goBack3Btn, goBack4Btn})
        button->OnClick.Add<&UIWindowBase::Close>(this);
    for (const Ref<Button>& button : {addFriendBtn, addFriend4Btn})
        button->OnClick.Add<&UIPlayerInfoShow::AddFriend_OnClick>(this);
    outRoomBtn->OnClick.Add<&UIPlayerInfoShow::OutRoom_OnClick>(this);
    inviteBtn->OnClick.Add<&UIPlayerInfoShow::Invite_OnClick>(this);
    removeBtn->OnClick.Add<&UIPlayerInfoShow::Remove_OnClick>(this);
    changeNickNameBtn->OnClick.Add<&UIPlayerInfoShow::ChangeNickNameBtn_OnClick>(this);
    shareBtn->OnClick.Add<&UIPlayerInfoShow::ShareBtn_OnClick>(this);
}

void UIPlayerInfoShow::OnOpen(const UIWindowData& data) {
    // A touch may still be holding the left stick when the card opens over the game, so it is
    // ended here.
    if (InputManagerEx* input = InputManagerEx::Instance()) input->LeftStickContrlTouchEnded();
    m_WindowData = data.empty() ? nullptr : As<UIPlayerInfoShowWindowData>(data[0].GetObject());
    // With no usable data an object with defaults stands in, so the methods below can use
    // m_WindowData without a test.
    if (!m_WindowData) m_WindowData = New<UIPlayerInfoShowWindowData>();
    TextSet();
    Init();
    UILevelWindowBase::OnOpen(data);  // the focus goes to a button that shows
    GameEntry::Event()->Subscribe<&UIPlayerInfoShow::OnFriendAccepted>(FriendAddAcceptedEvent::EvtId, this);
    // OnClose shows the core UI again. The card also opens where there is no HUD, hence the test
    // in both places.
    if (GameUIRoot::HasInstance()) GameUIRoot::Instance()->HideCoreUI("");
}

void UIPlayerInfoShow::OnClose() {
    UILevelWindowBase::OnClose();
    GameEntry::Event()->Unsubscribe<&UIPlayerInfoShow::OnFriendAccepted>(FriendAddAcceptedEvent::EvtId, this);
    // The keyboard for a new name is held in a static field and would otherwise outlast the card.
    DropKeyboard();
    if (GameUIRoot::HasInstance()) GameUIRoot::Instance()->ShowCoreUI("");
}

void UIPlayerInfoShow::TextSet() {
    // Written at each opening, so a language changed in the meantime is taken up.
    const std::pair<Label*, const char*> titles[] = {{gameTimeTitle, "#T_GAME_TIME_TITLE"},
                                                     {gameSucceedTitle, "#T_PASS_COUNT"},
                                                     {gameSucceedShortTitle, "#T_CHALLENGE_HIGHEST_RANK"},
                                                     {commonUsedPlayerTitle, "#T_COMMONUSED_PLAYER_TITLE"},
                                                     {commonUsedWeaponTitle, "#T_COMMONUSED_WEAPON_TITLE"},
                                                     {commonUsedPropTitle, "#T_COMMONUSED_PROP_TITLE"},
                                                     {miniTitle, "#T_PLAYERINFO_MINI_TITLE"},
                                                     {unlockWeaponCountTitle, "#T_UNLOCK_WEAPONCOUNT_TITLE"},
                                                     {unlockPropCountTitle, "#T_UNLOCK_PROPCOUNT_TITLE"},
                                                     {unlockEnemyCountTitle, "#T_UNLOCK_ENEMYCOUNT_TITLE"},
                                                     {unlockAchievementCountTitle, "#T_UNLOCK_ACHIEVEMENTCOUNT_TITLE"},
                                                     {unlockPlayerCountTitle, "#T_UNLOCK_PLAYERCOUNT_TITLE"},
                                                     {unlockSkinCountTitle, "#T_UNLOCK_SKINCOUNT_TITLE"}};
    for (const auto& [label, key] : titles) label->SetText(TextOf(key));
    const std::pair<Button*, const char*> buttons[] = {{outRoomBtn, "#T_OUTROOMBTN_TEXT"},
                                                       {addFriendBtn, "#T_ADDFRIENDBTN_TEXT"},
                                                       {closePanelBtn, "#T_CLOSE"},
                                                       {goBackBtn, "#T_RETURN"},
                                                       {inviteBtn, "#T_INVITEBTN_TEXT"},
                                                       {removeBtn, "#T_REMOVEBTN_TEXT"},
                                                       {goBack3Btn, "#T_RETURN"},
                                                       {changeNickNameBtn, "#T_CHANGENICKNAMEBTN_TEXT"},
                                                       {shareBtn, "#T_SHAREBTN_TEXT"},
                                                       {goBack4Btn, "#T_RETURN"},
                                                       {addFriend4Btn, "#T_ADDFRIENDBTN_TEXT"}};
    // Each button in the table needs a Label among its children.
    for (const auto& [button, key] : buttons)
        button->gameObject()->GetComponentInChildren<Label>(true)->SetText(TextOf(key));
}

// --- What the card shows ---

void UIPlayerInfoShow::Init() {
    using enum PlayerInfoShowWindowType;
    const PlayerInfoShowWindowType type = m_WindowData->WindowType;
    group1->SetActive(type == Teamate);
    group2->SetActive(type == Friend);
    group3->SetActive(type == SelfPlayer);
    group4->SetActive(type == SearchPlayer);
    // The buttons come before the test of the details: they need only the id and the flags, and so
    // are settled even on a card without a profile. The first of these calls may finish long after
    // Init has returned.
    UpdateAddFriendBtnShow();
    UpdateInviteBtnShow();
    UpdateOutRoomBtnShow();
    // Ends here because the calls at the bottom dereference the details.
    if (!m_WindowData->DetailData) return Log::Error("玩家详情数据为空！~");
    // In a challenge the key level of somebody else takes the place of his state; one's own card
    // keeps the state.
    const bool showsKey = m_WindowData->modleType == PlayerInfoModeType::Challenge && type != SelfPlayer;
    KeyNode->SetActive(showsKey);
    StateNode->SetActive(!showsKey);
    playerIcon->LoadImageByWeb(m_WindowData->IconUrl);
    ShowState();
    ShowDetails(*m_WindowData->DetailData);
    ShowFavourites(*m_WindowData->DetailData);
}

void UIPlayerInfoShow::ShowState() {
    struct Look {
        const char *state, *color, *tip;
    };
    // In the order of the state numbers: 0, 1, then 2, which also serves for all others.
    static constexpr Look kLooks[] = {{"#T_OFFLINE", "#93826E", "#T_OFFLINE"},
                                      {"#T_ONLINE", "#789843", "#T_IN_READY"},
                                      {"#T_IN_BATTLE", "#BE643C", "#T_IN_BATTLE"}};
    const int state = m_WindowData->State;
    // Keeps the index inside the table: 0 and 1 pick their own row, while 2, 7 or -1 all end up at
    // row 2.
    const Look& look = kLooks[state == 0 || state == 1 ? state : 2];
    playerStateText->SetText(TextOf(look.state));
    playerStateText->SetColor(TextUtility::GetColorByHex(look.color));
    tipsText->SetText(TextOf(look.tip));
    // Goes by IsOnline and not by the state. The list needs both its pictures, as at() throws for
    // an index beyond its end.
    playerStateImage->SetSprite(playerStateSprite.at(m_WindowData->IsOnline ? 1 : 0));
}

void UIPlayerInfoShow::ShowDetails(const BOPlayerDetailData& record) {
    static constexpr float kHour = 3600;
    playerName->SetText(record.NickName);
    // The cast keeps the fraction: 5400 seconds are shown as 1.5 hours.
    gameingTime->SetText(Format("{0:.1f}", static_cast<float>(record.PlayDuration) / kHour));
    gameSucceedCount->SetText(Format("{0}", record.PassCount));
    gameSucceedShortTime->SetText(Format("{0}", record.BestRankInChallenge));
    // The pattern is a translated text known only at run time, so fmt cannot check it when
    // compiling and has to be told so.
    keyLevel->SetText(Format(fmt::runtime(TextOf("#T_NUMBER_LEVEL")), record.KeyLevel));
    struct Count {
        Label* label;
        int value, most;
    };
    // A value above its total is cut down to it: 340 weapons read 336/336, while 12 read 12/336.
    // The totals are written out here and have to be kept in step with the game's content.
    for (const Count& count : {Count{unlockAchievementCount, record.UnlockAchievementNum, 8},
                               {unlockPlayerCount, record.UnlockRoleNum, 8},
                               {unlockSkinCount, record.UnlockSkinNum, 8},
                               {unlockWeaponCount, record.UnlockWeaponNum, 336},
                               {unlockPropCount, record.UnlockItemNum, 305},
                               {unlockEnemyCount, record.UnlockMonsterNum, 189}})
        count.label->SetText(Format("{0}/{1}", std::min(count.value, count.most), count.most));
}

void UIPlayerInfoShow::ShowFavourites(const BOPlayerDetailData& record) {
    // Without a sprite the image is hidden, so no empty frame or picture of the previous player
    // remains.
    const auto show = [](Image* image, Sprite* sprite) {
        image->SetSprite(sprite);
        image->gameObject()->SetActive(sprite != nullptr);
    };
    UIAtlasComponent* icons = GameEntry::UIAtlas();
    show(commonUsedPlayer, PictureOfCharacter(record.LoveRoleId));
    show(commonUsedWeapon, icons->GetSpriteByConfigId(record.LoveWeaponId, "Icon"));
    show(commonUsedProp, icons->GetSpriteByConfigId(record.LoveItemId, "Icon"));
}

Sprite* UIPlayerInfoShow::PictureOfCharacter(int id) {
    if (id < 0 || id >= static_cast<int>(commonUsedPlayerSprite.size())) return nullptr;
    const auto place = static_cast<size_t>(id);
    // Gives each name a place for its sprite; once the size fits, this changes nothing. It has to
    // come before the reference is taken, since growing can move the elements.
    m_characterSprites.resize(commonUsedPlayerSprite.size());
    Ref<Sprite>& sprite = m_characterSprites[place];
    // Made at the first request and kept. A character without a name in the list gets no sprite,
    // and ShowFavourites then hides the image.
    if (!sprite && !commonUsedPlayerSprite[place].empty())
        sprite = UIAtlasComponent::MakeSprite(characterPictures->GetSpriteDefinition(commonUsedPlayerSprite[place]));
    // The vector stays the owner; the caller gets a plain pointer.
    return sprite;
}

// --- Which buttons it has ---

Task<> UIPlayerInfoShow::UpdateAddFriendBtnShow() {
    const Ref<UIPlayerInfoShow> self = this;
    // A copy, to be compared after the wait, when m_WindowData may already be another object.
    const std::string id = m_WindowData->ObjectId;
    const bool isFriend = co_await FriendService::Instnace()->IsMyFriend(id);
    Log::Message("角色:{0}是否是我的好友:{1}", id, isFriend);
    if (!self || m_WindowData->ObjectId != id) co_return;  // meanwhile the card may show somebody else
    // Both are set without asking for the type, as the group around each decides which one can be
    // seen.
    addFriendBtn->gameObject()->SetActive(!isFriend);
    addFriend4Btn->gameObject()->SetActive(!isFriend);
}

void UIPlayerInfoShow::UpdateInviteBtnShow() {
    const bool isTogether = !RoomService::Instnace()->GetCurrentRoomID().empty();  // two on one device have none
    // IsOnline and IsInRoom are taken as OpenFor gathered them and are not asked again here.
    inviteBtn->gameObject()->SetActive(isTogether && m_WindowData->IsOnline && !m_WindowData->IsInRoom);
}

void UIPlayerInfoShow::UpdateOutRoomBtnShow() {
    const std::string& id = m_WindowData->ObjectId;
    // All four must hold, so one's own card does not offer it. Unlike the invite button, this one
    // asks the team afresh.
    outRoomBtn->gameObject()->SetActive(GameNetPortal::IsMultiplayerMode() && !GameNetPortal::IsViceClient() &&
                                        TeamService::Instnace()->IsInTeam(id) &&
                                        id != PlayerService::SelfPlayerObjectId());
}

void UIPlayerInfoShow::OnFriendAccepted(Object*, EventBase* event) {
    // The service tells the new friend as the sender, and with him the request.
    const auto* accepted = As<FriendAddAcceptedEvent>(event);
    const std::string& id = m_WindowData->ObjectId;
    // Either side of the new friendship may be the one on the card, so both ids are compared. The
    // event only prompts the question; the answer comes from the service again.
    if (accepted->SenderObjectId == id || accepted->AcceptedObjectId == id) UpdateAddFriendBtnShow();
}
