/*
 * Answers two events of WidgetUse with sounds while the component is enabled. Both handlers first
 * drop widgets that aren't in a window which needs focus; a press then gets its sound from the
 * widget's name or kind. Adding and removing mirror each other, so a disabled component keeps no
 * handler.
 */
#include "app/UIWindowBase.h"
#include "engine/audio/Audio.h"
#include "engine/widgets/Slider.h"
#include "engine/widgets/Toggle.h"
#include "engine/widgets/WidgetUse.h"

// Windows answer to whoever uses them. The buttons over the game don't: there one hears what they do.
class WindowSounds : public Component {
public:
    void WhenEnabled() override {
        WidgetUse::OnMoved.Add<&WindowSounds::HandleMoved>(this);
        WidgetUse::OnPressed.Add<&WindowSounds::HandlePressed>(this);
    }
    void WhenDisabled() override {
        WidgetUse::OnMoved.Remove<&WindowSounds::HandleMoved>(this);
        WidgetUse::OnPressed.Remove<&WindowSounds::HandlePressed>(this);
    }

private:
    static bool IsInWindow(const GameObject& widget) {
        const auto* window = widget.GetComponentInParent<UIWindowBase>();
        // A window that doesn't take the focus counts like the buttons over the game and stays
        // silent.
        return window && window->IsNeedFocus;
    }

    void HandleMoved(GameObject* widget) {
        if (IsInWindow(*widget)) Audio::Post("Play_UI_menu_select_01", gameObject());
    }

    // The name goes before the kind, so a Toggle named Close sounds like a way back. Names must
    // match in full: a plain button named CloseAll gets the confirming sound.
    static std::string_view EventOf(const GameObject& widget) {
        static constexpr std::array<std::string_view, 3> kWaysBack = {"Back", "Cancel", "Close"};
        if (std::ranges::find(kWaysBack, widget.Name()) != kWaysBack.end()) return "Play_UI_menu_back_01";
        if (widget.GetComponent<Toggle>()) return "Play_UI_menu_box_01";
        if (widget.GetComponent<Slider>()) return "Play_UI_menu_slide_01";
        return "Play_UI_menu_confirm_01";
    }

    void HandlePressed(GameObject* widget) {
        if (IsInWindow(*widget)) Audio::Post(EventOf(*widget), gameObject());
    }
};
CLASS(WindowSounds, Component);
