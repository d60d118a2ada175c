/*
 * Applies, changes and takes back the choice between window and fullscreen and the window's size.
 * Each change goes through Choose, which keeps the window's state from before the first one,
 * writes the options and notes the choice for the rest of the program's run. Remember forgets that
 * earlier state, and GoBack returns to it. Apply brings options and window together when options
 * are loaded.
 */
#include "run/WindowOptions.h"

#include "core/Overlays.h"
#include "engine/gfx/Display.h"
#include "engine/platform/Screen.h"
#include "engine/platform/WindowPlace.h"
#include "engine/scene/WorldStatic.h"
#include "input/Presses.h"
#include "run/GameManager.h"
#include "run/GameOptions.h"

using Mode = GameOptions::PreferredFullscreenMode;

namespace {
struct WindowState {
    int width, height;
    bool isMaximized, isFullscreen;
};
std::optional<WindowState> s_before;  // the first choice since the options were opened
WORLD_STATIC(s_before);

Mode ModeOfWindow() { return Screen::IsFullscreen() ? Mode::FULLSCREEN : Mode::WINDOWED; }

// What was chosen last since the program's start, of whichever account the options were.
struct Choice {
    Mode mode;
    int width, height;
};
std::optional<Choice> s_choice;
WORLD_STATIC(s_choice);

void NoteChoice(const GameOptions& options) {
    s_choice = {options.m_preferredFullscreenMode, options.preferredResolutionX, options.preferredResolutionY};
}

// Where nobody has chosen, the options name the screen's own size, at which a window's edges lie outside.
bool IsForWindow(const GameOptions& options) {
    const Resolution screen = Screen::CurrentResolution();
    return options.preferredResolutionX > 0 &&
           (options.preferredResolutionX < screen.width || options.preferredResolutionY < screen.height);
}

void Choose(const std::function<void(GameOptions& options)>& change) {
    // Only the first of several changes is kept, so that GoBack undoes them all together.
    if (!s_before) s_before = {Display::Width(), Display::Height(), Screen::IsMaximized(), Screen::IsFullscreen()};
    GameOptions& options = *GameManager::Options();
    // Marks the options as chosen by hand, after which FollowWindow leaves them alone.
    options.SetCurrentVisualPreset(GameOptions::VisualPresetMode::CUSTOM);
    change(options);
    NoteChoice(options);
}
}  // namespace

void WindowOptions::Apply() {
    GameOptions& options = *GameManager::Options();
    // A choice made in this run outweighs the loaded options, which are overwritten. The window
    // has it already and isn't touched.
    if (s_choice) {
        options.SetCurrentVisualPreset(GameOptions::VisualPresetMode::CUSTOM);
        options.m_preferredFullscreenMode = s_choice->mode;
        options.preferredResolutionX = s_choice->width;
        options.preferredResolutionY = s_choice->height;
    } else if (options.m_visualPresetMode == GameOptions::VisualPresetMode::CUSTOM) {
        // A recalled window wins over the stored mode: the options follow it, and the return below
        // leaves it as it is.
        if (WindowPlace::WasRecalled()) options.m_preferredFullscreenMode = ModeOfWindow();
        NoteChoice(options);
        if (WindowPlace::WasRecalled()) return;
        if (IsForWindow(options)) Screen::SetWindowSize(options.preferredResolutionX, options.preferredResolutionY);
        Screen::SetFullscreen(options.m_preferredFullscreenMode == Mode::FULLSCREEN);
    }
}

void WindowOptions::Remember() { s_before.reset(); }

void WindowOptions::GoBack() {
    if (!s_before) return;
    // Emptied as it is read, so a second GoBack does nothing.
    const WindowState before = *std::exchange(s_before, std::nullopt);
    Screen::SetFullscreen(before.isFullscreen);
    if (!before.isFullscreen)
        before.isMaximized ? Screen::Maximize() : Screen::SetWindowSize(before.width, before.height);
    // Reads the options as they are now, so their old values must be back before this call.
    if (s_choice) NoteChoice(*GameManager::Options());
}

void WindowOptions::SetFullscreen(bool isFullscreen) {
    Choose([&](GameOptions& options) {
        options.m_preferredFullscreenMode = isFullscreen ? Mode::FULLSCREEN : Mode::WINDOWED;
    });
    Screen::SetFullscreen(isFullscreen);
}

void WindowOptions::SetSize(int width, int height) {
    Choose([&](GameOptions& options) {
        options.preferredResolutionX = width;
        options.preferredResolutionY = height;
    });
    Screen::SetWindowSize(width, height);
}

void WindowOptions::FollowWindow() {
    GameOptions& options = *GameManager::Options();
    // Under other presets the stored mode stays, whatever the window does.
    if (options.m_visualPresetMode != GameOptions::VisualPresetMode::RECOMMENDED) return;
    options.m_preferredFullscreenMode = ModeOfWindow();
}

bool WindowOptions::AreSwitchKeysPressed() {
    const Presses presses = Presses::OfAll(OverlayPlace::Cover);
    // Return must be newly pressed while either Alt key is merely held.
    return presses.Has(KeyCode::Return) && (presses.IsHeld(KeyCode::LeftAlt) || presses.IsHeld(KeyCode::RightAlt));
}

void WindowOptions::SwitchByKeys() {
    if (!AreSwitchKeysPressed()) return;
    // Goes the same way as the options' own switch, so it too is noted as a choice and can be
    // taken back.
    SetFullscreen(!Screen::IsFullscreen());
    Overlays::TakePresses();
}
