#pragma once
#include "app/UIWindowBase.h"

// Where players move the controls on the touch screen.
class UISettingWindow : public UIWindowBase {
public:
    // How large they may be.
    static constexpr std::array<float, 8> ScaleList = {1, 1.2f, 1.3f, 1.4f, 1.5f, 1.6f, 1.7f, 1.8f};

    UIWindowId WindowId() const override { return UIWindowId::Setting; }
    UIGroupId GroupId() const override { return UIGroupId::First; }
};
