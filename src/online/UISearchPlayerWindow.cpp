/*
 * Looks up players by nickname and lists them, each entry opening that player's card on a click.
 * SearchBtn_OnClick starts Search, which clears the old list, asks the SDK and hands the answer to
 * ShowFound; there the template is copied for each player and Init fills the copy. Each entry then
 * finds out its player's state by a question of its own. The searching flag keeps a second search
 * from starting before the first has answered.
 */
#include "online/UISearchPlayerWindow.h"

#include "app/GameEntry.h"
#include "app/UIComponent.h"
#include "app/UIExtension.h"
#include "app/UINetworkIcon.h"
#include "core/WaitingSign.h"
#include "engine/widgets/Button.h"
#include "engine/widgets/CanvasGroup.h"
#include "engine/widgets/InputField.h"
#include "engine/widgets/Label.h"
#include "net/PlayerService.h"
#include "online/FriendCells.h"
#include "online/FriendService.h"
#include "online/SDKEntry.h"
#include "online/UIPlayerInfoShow.h"

CLASS(UISearchItemPlayer, Component, canvasGroup, userName, OnLineText, OffLineText, m_TextFighting, icon, onLiner,
      offLiner, stateGaming, btn);
CLASS(UISearchPlayerWindow, UILevelWindowBase, textTitle, textBtnBack, textSearch, inputField, searchBtn, closeBtn,
      parent, itemPrefab);

using UIExtension::ShowTextOf;
using UIExtension::TextOf;

static Task<int> StateOf(SDKFriendInfo player) {
    // Someone offline needs no further question. The player is passed by value, as the entry he
    // came from may be destroyed during the wait.
    if (!player.IsOnline) co_return static_cast<int>(FriendState::Offline);
    co_return co_await FriendService::GetFriendState(player);
}

// --- One who was found ---

void UISearchItemPlayer::WhenStarted() { btn->OnClick.Add<&UISearchItemPlayer::OnClick>(this); }

void UISearchItemPlayer::Init(const SDKFriendInfo& _dataItem) {
    dataItem = _dataItem;
    userName->SetText(UIExtension::GetNikeName(dataItem.User));
    icon->LoadImageByWeb(UIExtension::GetAvaterStr(dataItem.User));
    canvasGroup->SetAlpha(FriendAlpha(dataItem.IsOnline));
    OnLineText->SetText(TextOf("#T_ONLINE"));
    OffLineText->SetText(TextOf("#T_OFFLINE"));
    m_TextFighting->SetText(TextOf("#T_IN_BATTLE"));
    // Comes last and doesn't hold up the rest: name and picture are set at once, the marks for the
    // state when the answer is there.
    GetUserState();
}

Task<> UISearchItemPlayer::GetUserState() {
    const Ref<UISearchItemPlayer> self = this;
    const int state = co_await StateOf(dataItem);
    // A new search destroys the entries of the last one, perhaps while they still wait.
    if (self) ShowFriendState(state, offLiner, onLiner, stateGaming);
}

void UISearchItemPlayer::OnClick() { OpenCard(); }

Task<> UISearchItemPlayer::OpenCard() {
    // Lives as long as the coroutine, and so through both waits below.
    const WaitingSign waiting;
    // A copy, because a new search can destroy this entry during the wait; after it no member is
    // read. The state is asked for again, as the one found by Init may be old.
    const SDKFriendInfo player = dataItem;
    const int state = co_await StateOf(player);
    co_await UIPlayerInfoShow::OpenFor(PlayerInfoShowWindowType::SearchPlayer, player.User.ObjectId,
                                       UIExtension::GetAvaterStr(player.User), player.IsOnline, state);
}

// --- The window ---

void UISearchPlayerWindow::OnStart() {
    UILevelWindowBase::OnStart();
    closeBtn->OnClick.Add<&UIWindowBase::Close>(this);
    searchBtn->OnClick.Add<&UISearchPlayerWindow::SearchBtn_OnClick>(this);
}

void UISearchPlayerWindow::OnOpen(const UIWindowData& data) {
    UILevelWindowBase::OnOpen(data);
    OnOpenUI();
    ClearSearch();
}

void UISearchPlayerWindow::OnOpenUI() {
    inputField->SetText("");
    textTitle->SetText(TextOf("#T_FIND_FRIEND"));
    textBtnBack->SetText(TextOf("#T_RETURN"));
    textSearch->SetText(TextOf("#T_SEARCH"));
    inputField->placeholder->GetComponent<Label>()->SetText(TextOf("#T_INPUT_KEY_WORD_SEARCH"));
}

void UISearchPlayerWindow::ClearSearch() {
    // The list is emptied before its entries are destroyed, so nothing finds a dying entry in it.
    for (const Ref<UISearchItemPlayer>& item : std::exchange(playerItemList, {}))
        if (item) item->gameObject()->Destroy();
}

void UISearchPlayerWindow::SearchBtn_OnClick() {
    // Search clears this flag whether it gets an answer or an exception, so the button works again
    // after a failure.
    if (searching) return ShowTextOf("#T_NEW_FLY_TIPS_27");
    if (inputField->text.empty()) return ShowTextOf("#T_INPUT_KEY_WORD_SEARCH");
    Search(inputField->text);
}

Task<> UISearchPlayerWindow::Search(std::string nickName) {
    const Ref<UISearchPlayerWindow> self = this;
    searching = true;
    // The old results go before the question is sent, so they are never shown beside a new name's
    // answer.
    ClearSearch();
    std::optional<SDKFriendsQueryFriendListResponse> answer;
    try {
        answer = co_await SDKEntry::FriendsSearchUserByNickName(std::move(nickName));
    } catch (const std::exception& error) {
        // The answer stays empty here, so an exception goes the same way as a reply without a
        // value.
        Log::Error("{0}", error.what());
    }
    // The window may be gone after the wait; its members, searching among them, can be touched
    // only after this test.
    if (!self) co_return;
    searching = false;
    if (!answer) {
        Log::Message("搜索好友为null");
        if (!SDKEntry::HasService()) UIExtension::OpenFlyTextWindow(GameEntry::UI(), SDKEntry::NoServiceText());
        co_return;
    }
    ShowFound(answer->List);
}

void UISearchPlayerWindow::ShowFound(const std::vector<SDKFriendInfo>& found) {
    for (const SDKFriendInfo& player : found) {
        if (player.User.ObjectId == PlayerService::SelfPlayerObjectId()) continue;
        GameObject* copy = GameObject::Instantiate(itemPrefab->gameObject(), parent);
        copy->SetActive(true);
        auto* item = copy->GetComponent<UISearchItemPlayer>();
        item->Init(player);
        playerItemList.push_back(item);
    }
    // Counts the entries, not the players in the answer: if the only one found is the player
    // himself, he was skipped above and the text still appears.
    if (playerItemList.empty()) ShowTextOf("#T_NEW_FLY_TIPS_14");
}
