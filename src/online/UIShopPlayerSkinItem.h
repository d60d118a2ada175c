#pragma once
#include "engine/Core.h"

class Image;
class Label;
class LayoutRect;
class UIShopWindow;
struct RoleSkinData;

// A look in the shop: owned, to be bought, or to be unlocked with fragments.
class UIShopPlayerSkinItem : public Component {
public:
    Ref<Label> skinName, barText, priceText;
    Ref<Image> nameBg, skinIcon, bar;
    Ref<GameObject> node1, node2, node3;  // that it is owned, its fragments, its price
    Ref<LayoutRect> barMask;
    Ref<GameObject> selectImage;

    void Init(UIShopWindow* window, RoleSkinData* skin);
    void UpdateDataShow();
    void SetSelect(bool isSelect);

    void WhenCreated() override;

private:
    void ShowFragments();
    void OnClick();
    void DiamondBuy();
    void DebrisBuy();
    // The question, and what is done when the answer is yes.
    void Offer(const std::string& question, void (UIShopPlayerSkinItem::*buy)());
    void Buy();
    void Unlock();

    Ref<UIShopWindow> handle;
    Ref<RoleSkinData> roleSkinData;
    float startWidth = 0;
};
