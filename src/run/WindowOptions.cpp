#include "run/WindowOptions.h"

#include "engine/input/Input.h"
#include "engine/platform/Screen.h"
#include "run/GameManager.h"
#include "run/GameOptions.h"

using Mode = GameOptions::PreferredFullscreenMode;

void WindowOptions::Apply() {
    const GameOptions& options = *GameManager::Options();
    if (options.m_visualPresetMode != GameOptions::VisualPresetMode::CUSTOM || options.preferredResolutionX <= 0)
        return;
    Screen::SetResolution(options.preferredResolutionX, options.preferredResolutionY,
                          options.m_preferredFullscreenMode == Mode::FULLSCREEN);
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
