/*
 * Answers what the game asks about the screen its window is on, and passes on what it wants of
 * that window, all through SDL. Each function first looks whether there is a window: without one,
 * questions are answered from the size of the picture, and requests do nothing. Apart from the
 * dots per inch set by hand nothing is remembered here, so the answers follow the system.
 */
#include "engine/platform/Screen.h"

#include <SDL2/SDL.h>

#include <cmath>

#include "engine/gfx/Display.h"
#include "engine/gfx/Texture.h"
#include "engine/platform/WindowPlace.h"

namespace {
int s_dotsPerInch = 0;

// SDL gives 0 for a rate it doesn't know. With at least 1 a caller can divide by it.
Resolution ToResolution(const SDL_DisplayMode& mode) { return {mode.w, mode.h, std::max(mode.refresh_rate, 1)}; }
// SDL answers with a negative number on failure; the first screen stands in then.
int Index() { return std::max(SDL_GetWindowDisplayIndex(Display::Window()), 0); }
}  // namespace

// Where the system can't tell, the shape of the picture decides, and a square counts as landscape.
ScreenOrientation Screen::Orientation() {
    switch (Display::Window() ? SDL_GetDisplayOrientation(Index()) : SDL_ORIENTATION_UNKNOWN) {
        case SDL_ORIENTATION_LANDSCAPE: return ScreenOrientation::LandscapeLeft;
        case SDL_ORIENTATION_LANDSCAPE_FLIPPED: return ScreenOrientation::LandscapeRight;
        case SDL_ORIENTATION_PORTRAIT: return ScreenOrientation::Portrait;
        case SDL_ORIENTATION_PORTRAIT_FLIPPED: return ScreenOrientation::PortraitUpsideDown;
        default: break;
    }
    return Display::Width() >= Display::Height() ? ScreenOrientation::LandscapeLeft : ScreenOrientation::Portrait;
}

// Without a mode from the system the refresh rate stays at the struct's 60.
Resolution Screen::CurrentResolution() {
    SDL_DisplayMode mode;
    if (Display::Window() && SDL_GetCurrentDisplayMode(Index(), &mode) == 0) return ToResolution(mode);
    return {Display::Width(), Display::Height()};
}

std::vector<Resolution> Screen::Resolutions() {
    std::vector<Resolution> resolutions;
    int count = Display::Window() ? SDL_GetNumDisplayModes(Index()) : 0;
    for (int i = count - 1; i >= 0; --i) {  // the system begins with the largest
        SDL_DisplayMode mode;
        if (SDL_GetDisplayMode(Index(), i, &mode) != 0) continue;
        Resolution resolution = ToResolution(mode);
        // SDL also lists modes that differ only in their pixel format, which ToResolution drops.
        // Those with different rates both stay.
        if (std::ranges::count(resolutions, resolution) == 0) resolutions.push_back(resolution);
    }
    // So callers can count on at least one entry.
    if (resolutions.empty()) resolutions.push_back(CurrentResolution());
    return resolutions;
}

// SDL's flag for desktop fullscreen contains this bit as well, so both kinds are recognized.
bool Screen::IsFullscreen() {
    return Display::Window() && (SDL_GetWindowFlags(Display::Window()) & SDL_WINDOW_FULLSCREEN) != 0;
}

void Screen::SetFullscreen(bool isFullscreen) {
    if (!Display::Window() || isFullscreen == IsFullscreen()) return;
    // This kind covers the desktop at its present resolution instead of switching the screen to
    // another mode.
    SDL_SetWindowFullscreen(Display::Window(), isFullscreen ? SDL_WINDOW_FULLSCREEN_DESKTOP : 0);
}

bool Screen::IsMaximized() {
    return Display::Window() && (SDL_GetWindowFlags(Display::Window()) & SDL_WINDOW_MAXIMIZED) != 0;
}

void Screen::Maximize() {
    if (Display::Window()) SDL_MaximizeWindow(Display::Window());
}

void Screen::SetWindowSize(int width, int height) {
    if (!Display::Window()) return;
    // A maximized window has its size from the system, so it goes back to a normal one before it
    // gets its own.
    if (IsMaximized()) SDL_RestoreWindow(Display::Window());
    SDL_SetWindowSize(Display::Window(), width, height);
    WindowPlace::MoveToMiddle({width, height});
}

// Textures count their rows from the bottom and SDL from the top, so the rows are copied in
// reverse: with a height of 2, row 1 comes before row 0.
void Screen::SetIcon(Texture* picture) {
    if (!Display::Window() || !picture) return;
    std::vector<Color32> rows;  // from the top one down
    const int width = picture->Width();
    for (int y = picture->Height() - 1; y >= 0; --y)
        for (int x = 0; x < width; ++x) rows.push_back(picture->Pixel(x, y));
    // The surface only borrows the memory of rows, which must therefore outlive it. A row takes
    // four bytes for each pixel, 256 for a width of 64.
    SDL_Surface* icon = SDL_CreateRGBSurfaceWithFormatFrom(rows.data(), width, picture->Height(), 32, width * 4,
                                                           SDL_PIXELFORMAT_RGBA32);
    SDL_SetWindowIcon(Display::Window(), icon);
    SDL_FreeSurface(icon);
}

// A number set by hand goes first, then the system's, then a guess from the picture's diagonal:
// 1280x720 has about 1468.6 pixels across, which over 6.1 inches gives 240.
int Screen::DotsPerInch() {
    constexpr float kPhone = 6.1f;  // inches from corner to corner
    if (s_dotsPerInch > 0) return s_dotsPerInch;
    float dots = 0;
    if (Display::Window() && SDL_GetDisplayDPI(Index(), &dots, nullptr, nullptr) == 0 && dots > 0)
        return static_cast<int>(std::round(dots));
    return static_cast<int>(Mathf::Hypot(Display::Width(), Display::Height()) / kPhone);
}

void Screen::SetDotsPerInch(int dots) { s_dotsPerInch = dots; }

void Screen::SetAiming(bool isAiming) {
    if (!Display::Window()) return;
    SDL_ShowCursor(isAiming ? SDL_DISABLE : SDL_ENABLE);
    SDL_SetWindowMouseGrab(Display::Window(), isAiming ? SDL_TRUE : SDL_FALSE);
}
