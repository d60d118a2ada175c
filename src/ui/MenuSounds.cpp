#include "engine/audio/Audio.h"
#include "guikit/qvButton.h"
#include "guikit/qvUse.h"
#include "ui/UIKeyControls.h"
#include "ui/menus/OrvikOptionsMenuItem.h"

// The game's menus answer to whoever uses them, by whatever he does. They are the controls that keys lead to; those
// over the game stay silent.
class MenuSounds : public Component {
public:
    void WhenEnabled() override {
        qvUse::OnFocusMoved.Add<&MenuSounds::HandleFocus>(this);
        qvUse::OnPressed.Add<&MenuSounds::HandlePressed>(this);
    }
    void WhenDisabled() override {
        qvUse::OnFocusMoved.Remove<&MenuSounds::HandleFocus>(this);
        qvUse::OnPressed.Remove<&MenuSounds::HandlePressed>(this);
    }

private:
    void HandleFocus(qvControl* control) {
        if (control->GetComponent<UIKeyControls>() || control->GetComponent<OrvikOptionsMenuItem>())
            Audio::Post("Play_UI_menu_select_01", gameObject());
    }

    // What leads back says so itself.
    void HandlePressed(qvButton* button) {
        static constexpr std::array<std::string_view, 2> kWaysBack = {"Return", "Cancel"};
        if (std::ranges::find(kWaysBack, button->Name()) != kWaysBack.end()) return;
        if (button->GetComponent<UIKeyControls>() || button->gameObject()->GetComponentInParent<OrvikOptionsMenuItem>())
            Audio::Post("Play_UI_menu_confirm_01", gameObject());
    }
};
CLASS(MenuSounds, Component);
