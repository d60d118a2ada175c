#include "app/UICommonFlyTextWindow.h"

#include "app/CoroutineComponent.h"
#include "app/GameEntry.h"
#include "app/UIExtension.h"
#include "engine/widgets/Label.h"

CLASS(Callback, Object);

CLASS(UICommonFlyTextWindow, UIWindowBase, m_PanelGo, m_TextTitle, m_TextContent);

void UICommonFlyTextWindow::OnOpen(const UIWindowData& data) {
    UIWindowBase::OnOpen(data);
    auto seconds = [&data](size_t index, float usual) {
        return index < data.size() ? data[index].To<float>().value_or(usual) : usual;
    };
    closeCallBack = data.size() > 1 ? As<Callback>(data[1].GetObject()) : nullptr;
    RefreshUI(data.empty() ? "" : data[0].ToText());
    // One that was closed early must not close this one.
    GameEntry::Coroutine()->Run(this, StartTween(seconds(2, 0.3f), seconds(3, 1.2f)), "FlyText");
}

void UICommonFlyTextWindow::RefreshUI(const std::string& msg) {
    m_TextTitle->SetText(UIExtension::TextOf("#T_NEW_WINDOW_TIPS_7"));
    m_TextContent->SetText(msg);
}

Routine UICommonFlyTextWindow::StartTween(float tweenTime, float stayTime) {
    if (tweenTime <= 0) {
        Close();
        co_return;
    }
    constexpr float kStep = 0.02f;  // a frame
    Transform& panel = *m_PanelGo->transform();
    panel.SetLocalScale({0, 0, 0});
    for (float t = 0; t < tweenTime;) {
        co_await NextFrame();
        t += kStep;
        panel.SetLocalScale(Vector3::One() * std::min(t / tweenTime, 1.0f));
    }
    co_await UnscaledSeconds(stayTime);
    if (closeCallBack) (*closeCallBack)();
    Close();
}
