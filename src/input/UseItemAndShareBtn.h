#pragma once
#include "engine/Core.h"
#include "engine/math/Rect.h"

class Button;
class CanvasGroup;
class Image;
class LayoutRect;
class ShareItem;

// The buttons on the touch screen that use the active item, change it and share it.
class UseItemAndShareBtn : public Component {
public:
    Ref<LayoutRect> useItemNode;
    Ref<Button> useItemBtn, changeItemBtn;
    Ref<Image> useItemBtnIcon;
    Ref<ShareItem> shareBtn;

    // Null before the window with them was first opened.
    static UseItemAndShareBtn* Instance() { return s_instance; }

    void SetAlpha(float alpha);
    void SetShareBtnShow(bool isShow);
    // As parts of the parent's size.
    void SetUseItemBtnPos(float pos_x, float pos_y);
    // The same of the button that uses the item, while it is there.
    std::optional<Rect> PlaceOfItem() const;

    void WhenCreated() override;
    void EachFrame() override;

private:
    void OnUseItemBtnClick();
    void OnChangeItemBtnClick();
    void PlaceShareBtn() const;

    static inline Ref<UseItemAndShareBtn> s_instance;
    Ref<CanvasGroup> canvasGroup;
};
