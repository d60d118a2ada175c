#pragma once
#include "engine/Core.h"

class ShareItem;

// The buttons on the touch screen that use the active item, change it and share it.
class UseItemAndShareBtn : public Component {
public:
    Ref<ShareItem> shareBtn;

    void SetAlpha(float alpha);
    void SetShareBtnShow(bool isShow);
    // As parts of the parent's size.
    void SetUseItemBtnPos(float pos_x, float pos_y);
};
