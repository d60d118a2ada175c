#pragma once
#include "app/UIWindowBase.h"
#include "online/WardrobeService.h"

class Button;
class Image;
class Label;
class PlayerController;
class UIWardrobe;

// One of the looks in the wardrobe. Who presses an owned one puts it on.
class UIWardrobeRoleSkinNode : public Component {
public:
    Ref<Button> button;
    Ref<Image> icon;
    Ref<GameObject> selectImage, lockImage;
    Ref<GameObject> flag;  // that it isn't offered yet

    void Init(UIWardrobe* window, const WardrobeRoleSkinData& skin);
    const WardrobeRoleSkinData& Data() const { return data; }
    void SelectChange(bool isSelect);

    void WhenCreated() override;

private:
    void UpdateDataShow();
    void OnBtnClick();

    Ref<UIWardrobe> handle;
    WardrobeRoleSkinData data;
};

// The looks of the player's character.
class UIWardrobe : public UIWindowBase {
public:
    Ref<Label> titleText, miniTitle, describeText, tips, textClose;
    Ref<Image> skinIocn;
    Ref<Button> closeBtn;
    std::vector<Ref<UIWardrobeRoleSkinNode>> skinItem;

    UIWindowId WindowId() const override { return UIWindowId::Wardrobe; }
    UIGroupId GroupId() const override { return UIGroupId::First; }
    void OnAwake() override;
    void OnOpen(const UIWindowData& data) override;
    void OnFocus() override;

    void SelectSkinNode(UIWardrobeRoleSkinNode* node, bool useSkin);

private:
    void ShowSkins(const std::vector<WardrobeRoleSkinData>& skins);
    void UpdateUI();
    void UseSkin();

    Ref<PlayerController> m_player;  // who has asked for it
    Ref<UIWardrobeRoleSkinNode> selectSkinNode;
};
