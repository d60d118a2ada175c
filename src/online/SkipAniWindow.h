#pragma once
#include "app/UIWindowBase.h"

class Button;

struct SkipAniData : Object {
    std::function<void()> Skip;  // closes the window
};

// A button that ends what is being shown.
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

    Ref<SkipAniData> m_data;
};
