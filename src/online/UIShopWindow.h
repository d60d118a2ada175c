/*
 * Declares the shop window, which owns the tabs and the cells and is called back by the cells when
 * one is clicked or bought.
 */
#pragma once
#include "app/UIWindowBase.h"

class Button;
class Label;
class ScrollView;
class UIShopPlayerSkinItem;
class UIShopSelectItem;
enum class PlayableCharacters : int;

// Where looks for the characters are bought and unlocked.
class UIShopWindow : public UIWindowBase {
public:
    Ref<Button> closeBtn;
    Ref<Label> textTitle, diamondNum;
    Ref<Transform> content;           // of the looks
    Ref<UIShopPlayerSkinItem> item1;  // the template
    Ref<ScrollView> selectScrollRect;
    Ref<Transform> toggleParent2;  // of the tabs
    Ref<UIShopSelectItem> RoleSkinSelectprefab;

    UIWindowId WindowId() const override { return UIWindowId::Shop; }
    UIGroupId GroupId() const override { return UIGroupId::First; }
    void OnAwake() override;
    void OnOpen(const UIWindowData& data) override;
    void OnClose() override;
    void OnFocus() override;

    // Marks this cell and unmarks the others; a cell that isn't listed would leave none marked.
    void SetSelect(const UIShopPlayerSkinItem* item);
    // Reads the balance anew, so it has to be called after each purchase.
    void UpdateDiamondShow();

private:
    void InitPanel();
    void AddTab(PlayableCharacters character);
    void ToggleChange(bool isOn);
    void CreateItem(PlayableCharacters character);
    void ClearItem();

    // In the order shown; the first is the one chosen on opening.
    std::vector<Ref<UIShopSelectItem>> selectItemList;
    // The cells of one character, replaced whenever another tab is chosen.
    std::vector<Ref<UIShopPlayerSkinItem>> allItem;
    std::optional<PlayableCharacters> lastSelectPlayerType;  // whose looks are listed
};
