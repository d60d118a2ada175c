#pragma once
#include "app/UIWindowBase.h"

class Button;
class Label;

// A button that ends what is being shown. It is opened with a std::function<void()>, which closes it again. With a line
// of text as well, which tells so, any key, button, click or touch does what the button does.
class SkipAniWindow : public UIWindowBase {
public:
    Ref<Button> skipBtn;
    Ref<Label> hint;

    UIWindowId WindowId() const override { return UIWindowId::SkipAniPanel; }
    UIGroupId GroupId() const override { return UIGroupId::Default; }
    void OnStart() override;
    void OnOpen(const UIWindowData& data) override;
    void OnFocus() override;
    void OnUpdate() override;

private:
    void SkipBtn_OnClick();

    std::function<void()> skipBtnCallBack;
};
