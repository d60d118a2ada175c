#include "engine/platform/WindowPlace.h"

#include <SDL2/SDL.h>

#include "engine/content/Preferences.h"
#include "engine/gfx/Display.h"
#include "engine/platform/ScreenRooms.h"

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
SDL_Rect s_place{};           // where it last rested, neither maximised nor full
int s_corners = 0;            // that were seen there

State CurrentState() {
    SDL_Window* window = Display::Window();
    State state{.flags = SDL_GetWindowFlags(window)};
    SDL_GetWindowPosition(window, &state.place.x, &state.place.y);
    SDL_GetWindowSize(window, &state.place.w, &state.place.h);
    return state;
}

// The one that shows most of the place; empty where there is none.
SDL_Rect RoomOf(const SDL_Rect& place) {
    auto seen = [&place](const SDL_Rect& room) {
        SDL_Rect part;
        return SDL_IntersectRect(&place, &room, &part) ? part.w * part.h : 0;
    };
    const std::vector<SDL_Rect> rooms = ScreenRooms(Display::Window());
    return rooms.empty() ? SDL_Rect{} : *std::ranges::max_element(rooms, {}, seen);
}

int CornersSeen(const SDL_Rect& place, const std::vector<SDL_Rect>& rooms) {
    const int right = place.x + place.w - 1, bottom = place.y + place.h - 1;
    const SDL_Point corners[] = {{place.x, place.y}, {right, place.y}, {place.x, bottom}, {right, bottom}};
    return static_cast<int>(std::ranges::count_if(corners, [&rooms](const SDL_Point& corner) {
        return std::ranges::any_of(rooms, [&](const SDL_Rect& room) { return SDL_PointInRect(&corner, &room); });
    }));
}

// When the screens have taken away some of where it was. What the player himself has put outside stays there.
void KeepOnScreens(const SDL_Rect& place) {
    const std::vector<SDL_Rect> rooms = ScreenRooms(Display::Window());
    if (rooms.empty()) return;
    const int corners = CornersSeen(place, rooms);
    if (corners < s_corners && CornersSeen(s_place, rooms) < s_corners) {
        const SDL_Rect room = RoomOf(place);
        const Resolution size = WindowPlace::Fit({place.w, place.h}, {room.w, room.h});
        Screen::SetWindowSize(size.width, size.height);
    }
    s_place = place;
    s_corners = corners;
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
    // What a small screen makes of it isn't the player's wish, to which a larger one comes back.
    const Resolution wish{Preferences::GetInt(kWidth), Preferences::GetInt(kHeight)};
    const SDL_Rect room = RoomOf(state.place);
    if (WindowPlace::Fit(wish, {room.w, room.h}) == Resolution{state.place.w, state.place.h}) return;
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
    const SDL_Rect room = RoomOf(CurrentState().place);
    if (SDL_RectEmpty(&room)) return;
    int top = 0, left = 0;
    SDL_GetWindowBordersSize(window, &top, &left, nullptr, nullptr);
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

// The system tells a new size, a new place and the reason one after the other: they count once the window rests. Of a
// screen's changes it tells nothing.
void WindowPlace::EachFrame() {
    constexpr int kRest = 5, kLook = 60;
    if (!Display::Window()) return;
    const State state = CurrentState();
    KeepMaximized(state);
    s_restingFrames = state == s_last ? s_restingFrames + 1 : 0;
    s_last = state;
    if (s_restingFrames % kLook != kRest || state.Is(SDL_WINDOW_MINIMIZED | SDL_WINDOW_HIDDEN)) return;
    if (!state.Is(SDL_WINDOW_MAXIMIZED | SDL_WINDOW_FULLSCREEN)) KeepOnScreens(state.place);
    if (s_isRemembering && s_restingFrames == kRest) Remember(state);
}
