/*
 * Lets a caller show a player's card through one static function, OpenFor, without having the
 * window at hand. From then on the window works from m_WindowData, which each opening replaces.
 * Several steps are coroutines, so an answer can arrive when the card is gone or shows somebody
 * else, and code that follows a wait must test for that before it touches a member.
 */
#pragma once
#include "app/UILevelWindowBase.h"
#include "engine/scene/Task.h"
#include "online/UIPlayerInfoShowWindowData.h"

class Button;
class EventBase;
class Image;
class Label;
class ScreenKeyboard;
class Sprite;
class UINetworkIcon;
class spkSpriteCollectionData;

// The card of one player: who it is, what he has played, and what can be done with him. Opened with a
// UIPlayerInfoShowWindowData.
class UIPlayerInfoShow : public UILevelWindowBase {
public:
    Ref<Label> playerName, playerStateText, tipsText;
    Ref<UINetworkIcon> playerIcon;
    Ref<Image> playerStateImage;
    std::vector<Ref<Sprite>> playerStateSprite;  // offline, online
    Ref<GameObject> StateNode, KeyNode;          // one of them shows
    // Filled on each card that has details, though KeyNode shows only in a challenge and for
    // others.
    Ref<Label> keyLevel;

    Ref<Label> gameTimeTitle, gameingTime, gameSucceedTitle, gameSucceedCount, gameSucceedShortTitle,
        gameSucceedShortTime;
    Ref<Label> commonUsedPlayerTitle, commonUsedWeaponTitle, commonUsedPropTitle;
    Ref<Image> commonUsedPlayer, commonUsedWeapon, commonUsedProp;
    Ref<spkSpriteCollectionData> characterPictures;
    // Its length is also the limit for the numbers that PictureOfCharacter accepts.
    std::vector<std::string> commonUsedPlayerSprite;  // their names, by the characters' numbers

    Ref<Label> miniTitle;
    Ref<Label> unlockWeaponCountTitle, unlockWeaponCount, unlockPropCountTitle, unlockPropCount, unlockEnemyCountTitle,
        unlockEnemyCount, unlockAchievementCountTitle, unlockAchievementCount, unlockPlayerCountTitle,
        unlockPlayerCount, unlockSkinCountTitle, unlockSkinCount;

    Ref<GameObject> group1, group2, group3, group4;  // the buttons for a teammate, friend, oneself, somebody found
    Ref<Button> outRoomBtn, addFriendBtn, closePanelBtn;
    Ref<Button> goBackBtn, inviteBtn, removeBtn;
    Ref<Button> goBack3Btn, changeNickNameBtn, shareBtn;
    Ref<Button> goBack4Btn, addFriend4Btn;
    Ref<Button> closeBtn;

    // Asks for his profile and shows the card.
    static Task<> OpenFor(PlayerInfoShowWindowType type, std::string objectId, std::string iconUrl, bool isOnline,
                          int state);

    UIWindowId WindowId() const override { return UIWindowId::PlayerInfoShow; }
    UIGroupId GroupId() const override { return UIGroupId::First; }
    void OnStart() override;
    void OnOpen(const UIWindowData& data) override;
    void OnUpdate() override;
    void OnClose() override;
    void WhenFocused(bool isFocused) override;

private:
    void TextSet();
    void Init();
    void ShowState();
    void ShowDetails(const BOPlayerDetailData& record);
    void ShowFavourites(const BOPlayerDetailData& record);
    // Null for a number outside the list and for a character without a picture.
    Sprite* PictureOfCharacter(int id);
    Task<> UpdateAddFriendBtnShow();
    void UpdateInviteBtnShow();
    void UpdateOutRoomBtnShow();
    void OnFriendAccepted(Object* sender, EventBase* event);

    void OutRoom_OnClick();
    void AddFriend_OnClick();
    void Invite_OnClick();
    void Remove_OnClick();
    // Takes the id by value, as the coroutine can outlast the window data it came from.
    Task<> AddFriend(std::string objectId);
    // Static, so it works from the id alone and has no card to depend on.
    static Task<> InviteToTeam(std::string objectId);
    Task<> RemoveFriend(std::string objectId);

    void ChangeNickNameBtn_OnClick();
    Task<> BeginNickName();
    void DropKeyboard();
    Task<> DealInput(std::string content);
    Task<> ChangeNickName(std::string name);
    void ShareBtn_OnClick();
    static FreeRoutine CaptureAndSavePNG();

    // One for the whole class, whichever card is open.
    static inline Ref<ScreenKeyboard> touchScreenKeyboard;  // while a new name is written
    // Set from OnOpen on, with defaults if nothing was handed over; not to be used before the
    // first opening.
    Ref<UIPlayerInfoShowWindowData> m_WindowData;
    // Indexed like commonUsedPlayerSprite, filled on demand and kept from one opening to the next.
    std::vector<Ref<Sprite>> m_characterSprites;
};
