#include "engine/platform/WindowPlace.h"

#include <SDL2/SDL.h>

#include "engine/content/Preferences.h"
#include "engine/gfx/Display.h"

namespace {
constexpr const char *kWidth = "window width", *kHeight = "window height", *kIsMaximized = "window maximized",
                     *kIsFullscreen = "window fullscreen";

struct State {
    SDL_Rect place{};
    Uint32 flags = 0;

    bool Is(Uint32 flag) const { return (flags & flag) != 0; }
    bool operator==(const State& other) const { return SDL_RectEquals(&place, &other.place) && flags == other.flags; }
};
State s_last;
int s_restingFrames = 0;
bool s_isRemembering = false, s_wasRecalled = false;
bool s_wasMaximized = false;  // before it was minimised

State CurrentState() {
    SDL_Window* window = Display::Window();
    State state{.flags = SDL_GetWindowFlags(window)};
    SDL_GetWindowPosition(window, &state.place.x, &state.place.y);
    SDL_GetWindowSize(window, &state.place.w, &state.place.h);
    return state;
}

// Beside panels. A screen that was taken away has none, though the system may still list it.
SDL_Rect RoomOn(int screen) {
    SDL_Rect room{};
    SDL_GetDisplayUsableBounds(screen, &room);
    return room;
}

bool IsOnAnyScreen(const SDL_Rect& place) {
    for (int screen = 0; screen < SDL_GetNumVideoDisplays(); ++screen)
        if (const SDL_Rect room = RoomOn(screen); SDL_HasIntersection(&place, &room)) return true;
    return false;
}

// The system forgets it of a minimised window, also when that comes back.
void KeepMaximized(const State& state) {
    if (state.Is(SDL_WINDOW_MINIMIZED))
        s_wasMaximized |= s_last.Is(SDL_WINDOW_MAXIMIZED);
    else if (std::exchange(s_wasMaximized, false))
        Screen::Maximize();
}

void Remember(const State& state) {
    Preferences::SetInt(kIsMaximized, state.Is(SDL_WINDOW_MAXIMIZED));
    Preferences::SetInt(kIsFullscreen, state.Is(SDL_WINDOW_FULLSCREEN));
    if (state.Is(SDL_WINDOW_MAXIMIZED | SDL_WINDOW_FULLSCREEN)) return;
    Preferences::SetInt(kWidth, state.place.w);
    Preferences::SetInt(kHeight, state.place.h);
}
}  // namespace

Resolution WindowPlace::Fit(Resolution wanted, Resolution room) {
    constexpr int kEdges = 16;  // take one part in so many
    if (wanted.width > 0 && wanted.width <= room.width && wanted.height <= room.height) return wanted;
    const int across = (room.width - room.width / kEdges) / kLeast.width;
    const int down = (room.height - room.height / kEdges) / kLeast.height;
    const int times = std::max(std::min(across, down), 1);
    return {kLeast.width * times, kLeast.height * times};
}

// Its title stays within reach, however large it is.
void WindowPlace::MoveToMiddle(Resolution size) {
    SDL_Window* window = Display::Window();
    int top = 0, left = 0;
    SDL_GetWindowBordersSize(window, &top, &left, nullptr, nullptr);
    SDL_Rect room = RoomOn(std::max(SDL_GetWindowDisplayIndex(window), 0));
    for (int other = 0; SDL_RectEmpty(&room) && other < SDL_GetNumVideoDisplays(); ++other) room = RoomOn(other);
    SDL_SetWindowPosition(window, room.x + std::max((room.w - size.width) / 2, left),
                          room.y + std::max((room.h - size.height) / 2, top));
}

void WindowPlace::Recall(DisplayOptions& options) {
    s_isRemembering = true;
    s_wasRecalled = Preferences::Has(kIsFullscreen);
    options.width = Preferences::GetInt(kWidth);
    options.height = Preferences::GetInt(kHeight);
    options.isFitted = true;
    options.isMaximized = Preferences::GetInt(kIsMaximized) != 0;
    options.isFullscreen = Preferences::GetInt(kIsFullscreen) != 0;
}

bool WindowPlace::WasRecalled() { return s_wasRecalled; }

// The system tells a new size, a new place and the reason one after the other: they count once the window rests.
void WindowPlace::EachFrame() {
    constexpr int kRest = 5;
    if (!Display::Window()) return;
    const State state = CurrentState();
    KeepMaximized(state);
    s_restingFrames = state == s_last ? s_restingFrames + 1 : 0;
    s_last = state;
    if (s_restingFrames != kRest || state.Is(SDL_WINDOW_MINIMIZED | SDL_WINDOW_HIDDEN)) return;
    if (!state.Is(SDL_WINDOW_FULLSCREEN) && !IsOnAnyScreen(state.place)) MoveToMiddle({state.place.w, state.place.h});
    if (s_isRemembering) Remember(state);
}
