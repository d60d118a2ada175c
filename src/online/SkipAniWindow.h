#pragma once
#include "app/UIWindowBase.h"

class Button;

// A button that ends what is being shown. It is opened with a std::function<void()>, which closes it again.
class SkipAniWindow : public UIWindowBase {
public:
    Ref<Button> skipBtn;

    UIWindowId WindowId() const override { return UIWindowId::SkipAniPanel; }
    UIGroupId GroupId() const override { return UIGroupId::Default; }
    void OnStart() override;
    void OnOpen(const UIWindowData& data) override;
    void OnFocus() override;

private:
    void SkipBtn_OnClick();

    std::function<void()> skipBtnCallBack;
};
