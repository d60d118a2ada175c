// Shows friends, the search for players and their cards, with invented players: the scene "players".
#include "app/GameEntry.h"
#include "app/UIComponent.h"
#include "engine/widgets/Button.h"
#include "online/SDKBase.h"
#include "online/SDKEntry.h"
#include "online/UIPlayerInfoShowWindowData.h"
#include "run/DataCenterComponent.h"

namespace {
// Knows everybody by name.
class InventedPlayers : public SDKBase {
public:
    explicit InventedPlayers(const std::vector<std::string>& names) {
        // The size is read before the entry is added, so it is the new player's index: the flag is
        // false for indices 1, 4, 7 and true for 0, 2, 3, 5. The name serves as the id too.
        for (const std::string& name : names) m_players.push_back({{name, name, ""}, m_players.size() % 3 != 1, {}});
    }
    Task<std::optional<SDKFriendsQueryFriendListResponse>> FriendsQueryFriendList() override {
        co_return SDKFriendsQueryFriendListResponse{m_players};
    }
    // Matches any part of a name and heeds upper and lower case; an empty search text finds
    // everybody.
    Task<std::optional<SDKFriendsQueryFriendListResponse>> FriendsSearchUserByNickName(std::string nickName) override {
        SDKFriendsQueryFriendListResponse found;
        for (const SDKFriendInfo& player : m_players)
            if (player.User.nickname.find(nickName) != std::string::npos) found.List.push_back(player);
        co_return found;
    }
    // Only the first player counts as a friend here, and there must be at least one name.
    Task<bool> FriendsIsFriend(std::string objectId) override { co_return objectId == m_players[0].User.ObjectId; }

private:
    std::vector<SDKFriendInfo> m_players;
};
}  // namespace

class PlayersGallery : public Component {
public:
    std::vector<std::string> names;
    Ref<Button> friendsCard, ownCard;

    void WhenStarted() override {
        // Set before a card can be opened, so that the windows ask the invented players;
        // WhenDestroyed takes them away again.
        SDKEntry::SetSDK(New<InventedPlayers>(names));
        GameEntry::DataCenter()->SetNetGameMode(NetGameModeEnum::DoubleStory);
        friendsCard->OnClick.Add<&PlayersGallery::ShowFriend>(this);
        ownCard->OnClick.Add<&PlayersGallery::ShowOwn>(this);
    }
    void WhenDestroyed() override { SDKEntry::SetSDK(nullptr); }

private:
    void ShowFriend() { Show(PlayerInfoShowWindowType::Friend); }
    void ShowOwn() { Show(PlayerInfoShowWindowType::SelfPlayer); }
    // Both cards show the first player with the same record, and differ only in the window type.
    // His name goes in as ObjectId because InventedPlayers uses names as ids, so FriendsIsFriend
    // answers true for him. An empty list of names would leave nothing to read here.
    void Show(PlayerInfoShowWindowType type) {
        auto data = New<UIPlayerInfoShowWindowData>();
        data->WindowType = type;
        data->ObjectId = names[0];
        data->IsOnline = true;
        data->State = 1;
        data->modleType = PlayerInfoModeType::Story;
        auto record = New<BOPlayerDetailData>();
        record->NickName = names[0];
        record->PlayDuration = 45000;
        record->PassCount = 7;
        record->BestRankInChallenge = 4;
        record->LoveRoleId = 5;
        record->LoveWeaponId = 80;
        record->UnlockAchievementNum = 12;
        record->UnlockRoleNum = 5;
        record->UnlockWeaponNum = 84;
        record->UnlockItemNum = 61;
        record->UnlockMonsterNum = 47;
        data->DetailData = record;
        GameEntry::UI()->OpenWindow(UIWindowId::PlayerInfoShow, {data.Get()});
    }
};
CLASS(PlayersGallery, Component, names, friendsCard, ownCard);
