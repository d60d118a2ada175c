#include "run/WindowOptions.h"

#include "engine/gfx/Display.h"
#include "engine/input/Input.h"
#include "engine/platform/Screen.h"
#include "engine/scene/WorldStatic.h"
#include "run/GameManager.h"
#include "run/GameOptions.h"

using Mode = GameOptions::PreferredFullscreenMode;

namespace {
struct WindowState {
    int width = 0, height = 0;
    bool isFullscreen = false;
    bool operator==(const WindowState&) const = default;
};
WindowState s_remembered;
WORLD_STATIC(s_remembered);

WindowState CurrentState() { return {Display::Width(), Display::Height(), Screen::IsFullscreen()}; }
}  // namespace

// Without a size that was chosen, the window keeps its own.
void WindowOptions::Apply() {
    const GameOptions& options = *GameManager::Options();
    if (options.m_visualPresetMode != GameOptions::VisualPresetMode::CUSTOM) return;
    const bool hasSize = options.preferredResolutionX > 0;
    Screen::SetResolution(hasSize ? options.preferredResolutionX : Display::Width(),
                          hasSize ? options.preferredResolutionY : Display::Height(),
                          options.m_preferredFullscreenMode == Mode::FULLSCREEN);
}

void WindowOptions::Remember() { s_remembered = CurrentState(); }

void WindowOptions::GoBack() {
    if (s_remembered.width > 0 && s_remembered != CurrentState())
        Screen::SetResolution(s_remembered.width, s_remembered.height, s_remembered.isFullscreen);
}

void WindowOptions::SetFullscreen(bool isFullscreen) {
    GameOptions& options = *GameManager::Options();
    options.SetCurrentVisualPreset(GameOptions::VisualPresetMode::CUSTOM);
    options.m_preferredFullscreenMode = isFullscreen ? Mode::FULLSCREEN : Mode::WINDOWED;
    Apply();
}

void WindowOptions::SetSize(int width, int height) {
    GameOptions& options = *GameManager::Options();
    options.SetCurrentVisualPreset(GameOptions::VisualPresetMode::CUSTOM);
    options.preferredResolutionX = width;
    options.preferredResolutionY = height;
    Apply();
}

void WindowOptions::FollowWindow() {
    GameOptions& options = *GameManager::Options();
    if (options.m_visualPresetMode != GameOptions::VisualPresetMode::RECOMMENDED) return;
    options.m_preferredFullscreenMode = Screen::IsFullscreen() ? Mode::FULLSCREEN : Mode::WINDOWED;
}

void WindowOptions::SwitchByKeys() {
    const bool isAltHeld = Input::IsKeyHeld(KeyCode::LeftAlt) || Input::IsKeyHeld(KeyCode::RightAlt);
    if (isAltHeld && Input::WasKeyPressed(KeyCode::Return)) SetFullscreen(!Screen::IsFullscreen());
}
