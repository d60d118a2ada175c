// What windows have on some of their objects; only content names these classes.
#include "app/GameEntry.h"
#include "app/UIWindowBase.h"
#include "core/SettingComponent.h"
#include "engine/gfx/Camera.h"
#include "engine/gfx/Display.h"
#include "engine/gfx/RenderTarget.h"
#include "engine/platform/SystemInfo.h"
#include "engine/widgets/Canvas.h"
#include "engine/widgets/CanvasScaler.h"
#include "engine/widgets/Label.h"
#include "engine/widgets/PointerEvents.h"
#include "engine/widgets/RawImage.h"

// Fills the canvas on wide screens and is a band of the usual height on all others.
class AutoFitScreenSize : public Component {
public:
    void WhenEnabled() override {
        constexpr float kWide = 1.7f, kUsualHeight = 1080;
        auto* rect = GetComponent<LayoutRect>();
        const Canvas* canvas = rect ? rect->RootCanvas() : nullptr;
        if (!canvas) return;
        bool isWide = static_cast<float>(Display::Width()) / static_cast<float>(Display::Height()) > kWide;
        float beyond = isWide ? 0 : (canvas->GetComponent<LayoutRect>()->Height() - kUsualHeight) * 0.5f;
        rect->SetOffsets({0, beyond}, {0, -beyond});
    }
};
CLASS(AutoFitScreenSize, Component);

// Stands among the controls on the touch screen, and doesn't grow with its window.
class KeepsSize : public Component {
public:
    void EachFrameLate() override {
        const auto* window = gameObject()->GetComponentInParent<UIWindowBase>();
        const auto* scaler = window ? window->GetComponent<CanvasScaler>() : nullptr;
        const float size = scaler ? 1 / scaler->scaleFactor : 1;
        if (transform()->LocalScale().x != size) transform()->SetLocalScale({size, size, 1});
    }
};
CLASS(KeepsSize, Component);

// Turns without end, also while the game is paused.
class RotateLoop : public Component {
public:
    int speed = 1;

    void EachFrame() override {
        constexpr float kDegreesPerSecond = 30;
        transform()->Rotate(0, 0, kDegreesPerSecond * static_cast<float>(speed) * Time::UnscaledDeltaTime());
    }
};
CLASS(RotateLoop, Component, speed);

// Shows what a camera sees, drawn at half the screen's width.
class UICanvasAdaptive : public Component {
public:
    Ref<Camera> target;
    Ref<CanvasScaler> canvasScaler;
    Ref<RawImage> rawImage;

    void WhenCreated() override {
        m_renderBuffer = RenderTarget::Take(Display::Width() / 2, Display::Height());
        m_renderBuffer->filter = TextureFilter::Point;
        target->target = m_renderBuffer;
        rawImage->SetTexture(m_renderBuffer);
        rawImage->SetNativeSize();
        canvasScaler->scaleFactor = 1080 / static_cast<float>(Display::Height());
    }
    void WhenDestroyed() override { RenderTarget::GiveBack(m_renderBuffer); }

private:
    Ref<RenderTarget> m_renderBuffer;
};
CLASS(UICanvasAdaptive, Component, target, canvasScaler, rawImage);

// The application's version, which a click on its place shows or hides for good. Keys and pads pass it by.
class TestInfoShow : public Component, public IPointerClick {
public:
    Ref<Label> text;

    void WhenStarted() override {
        text->SetText("Version:" + SystemInfo::ApplicationVersion());
        StartRoutine(ShowLater());
    }
    void OnPointerClick(const PointerEvent&) override { OnClick_VersionBtn(); }
    void OnClick_VersionBtn() {
        SettingComponent* settings = GameEntry::Setting();
        settings->SetBool(kKey, !settings->GetBool(kKey));
        settings->Save();
        Show();
    }

private:
    static constexpr const char* kKey = "VersionShowKey";

    Routine ShowLater() {
        co_await Seconds(0.1f);
        if (!GameEntry::Setting()->HasKey(kKey)) GameEntry::Setting()->SetBool(kKey, true);
        Show();
    }
    void Show() { text->gameObject()->SetActive(GameEntry::Setting()->GetBool(kKey)); }
};
CLASS(TestInfoShow, Component, text);
