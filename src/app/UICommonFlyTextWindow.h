#pragma once
#include "app/UIWindowBase.h"
#include "engine/Core.h"

class Label;

// A function that stands among other values, as in a window's data: New<Callback>([] { ... }).
class Callback : public Object {
public:
    explicit Callback(std::function<void()> function) : m_function(std::move(function)) {}
    void operator()() const {
        if (m_function) m_function();
    }

private:
    std::function<void()> m_function;
};

// A short message that grows into view, stays a moment and goes. Opened with the text, what is called at its end, and
// the seconds that it grows and stays.
class UICommonFlyTextWindow : public UIWindowBase {
public:
    Ref<GameObject> m_PanelGo;
    Ref<Label> m_TextTitle;
    Ref<Label> m_TextContent;

    UIWindowId WindowId() const override { return UIWindowId::CommonFlyText; }
    UIGroupId GroupId() const override { return UIGroupId::FlyTips; }
    OverlayClaims Claims() const override { return {.presses = false, .thumbs = OverlayThumbs::Free}; }
    void OnOpen(const UIWindowData& data) override;
    void OnUpdate() override;

    void RefreshUI(const std::string& msg);
    Routine StartTween(float tweenTime, float stayTime);

private:
    void StepAside();

    Ref<Callback> closeCallBack;
    bool m_isAside = false;
};
