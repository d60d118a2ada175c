/*
 * Declares the window for finding players and the entry it makes for each one found. The window
 * holds its entries in playerItemList and clears them at each opening and each search; an entry
 * has its own copy of its player, so it doesn't depend on the answer he came in.
 */
#pragma once
#include "app/UILevelWindowBase.h"
#include "engine/scene/Task.h"
#include "online/SDKRecords.h"

class Button;
class CanvasGroup;
class InputField;
class Label;
class UINetworkIcon;

// One who was found, whose card it opens.
class UISearchItemPlayer : public Component {
public:
    Ref<CanvasGroup> canvasGroup;
    Ref<Label> userName, OnLineText, OffLineText, m_TextFighting;
    Ref<UINetworkIcon> icon;
    Ref<GameObject> onLiner, offLiner, stateGaming;
    Ref<Button> btn;

    void WhenStarted() override;
    void Init(const SDKFriendInfo& _dataItem);

private:
    Task<> GetUserState();
    void OnClick();
    Task<> OpenCard();

    // Filled by Init, which has to run before a click can open the right card.
    SDKFriendInfo dataItem;
};

// Finds players by their names.
class UISearchPlayerWindow : public UILevelWindowBase {
public:
    Ref<Label> textTitle, textBtnBack, textSearch;
    Ref<InputField> inputField;
    Ref<Button> searchBtn, closeBtn;
    Ref<Transform> parent;               // of those who were found
    Ref<UISearchItemPlayer> itemPrefab;  // the template

    UIWindowId WindowId() const override { return UIWindowId::SearchPlayer; }
    UIGroupId GroupId() const override { return UIGroupId::First; }
    void OnStart() override;
    void OnOpen(const UIWindowData& data) override;

    // Leaves out the player himself, and is 0 while a search is running.
    int FoundCount() const { return static_cast<int>(playerItemList.size()); }

private:
    void OnOpenUI();
    void ClearSearch();
    void SearchBtn_OnClick();
    Task<> Search(std::string nickName);
    void ShowFound(const std::vector<SDKFriendInfo>& found);

    std::vector<Ref<UISearchItemPlayer>> playerItemList;
    // True from the start of a search until its answer or its failure.
    bool searching = false;
};
