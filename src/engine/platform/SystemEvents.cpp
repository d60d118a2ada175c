/*
 * Fetches the system's events once a frame and hands them on in the game's own terms. Handle first
 * lets SDL collect the news, then brings Display and WindowPlace up to date, and only then empties
 * the queue: keys, text, mouse and touches go to InputFeed, focus and pausing to Program, and
 * SystemPads sees each event that HandleInput gets. Positions are converted to pixels of the
 * picture on the way, and fingers get small numbers that are kept in s_fingers between frames.
 */
#include "engine/platform/SystemEvents.h"

#include <SDL2/SDL.h>

#include "engine/gfx/Display.h"
#include "engine/input/Input.h"
#include "engine/platform/Keyboard.h"
#include "engine/platform/Program.h"
#include "engine/platform/SystemInfo.h"
#include "engine/platform/WindowPlace.h"

namespace {
// Windows count in points from the upper left corner, the game in pixels from the lower left one.
Vector2 FromWindow(int x, int y) {
    int width = 1, height = 1;
    SDL_GetWindowSize(Display::Window(), &width, &height);
    // For a window of 640x360 points and a picture of 1280x720 the scale is 2, so the point (10,
    // 359) in the lowest row becomes (20, 0).
    float scale = static_cast<float>(Display::Width()) / static_cast<float>(std::max(width, 1));
    return Vector2(static_cast<float>(x), static_cast<float>(height - 1 - y)) * scale;
}

// SDL gives touches as fractions of the window from the upper left corner: (0.25, 0.25) in a
// picture of 1280x720 is (320, 540).
Vector2 FromTouch(const SDL_TouchFingerEvent& event) {
    return {event.x * static_cast<float>(Display::Width()), (1 - event.y) * static_cast<float>(Display::Height())};
}

// The system numbers fingers as it likes; the game counts from 0.
std::vector<SDL_FingerID> s_fingers;
// Marks a place whose finger was lifted and which the next new one may have.
constexpr SDL_FingerID kNoFinger = -1;

// Looks for the finger itself, then for a free place, and adds one only if there is none. Fingers
// 71 and 72 become 0 and 1; when 71 is lifted and 90 comes down, 90 becomes 0 and 72 stays 1.
int NumberOfFinger(SDL_FingerID id) {
    auto place = std::ranges::find(s_fingers, id);
    if (place == s_fingers.end()) place = std::ranges::find(s_fingers, kNoFinger);
    if (place == s_fingers.end()) place = s_fingers.insert(place, id);
    *place = id;
    return static_cast<int>(place - s_fingers.begin());
}

// SDL counts left, middle, right from 1, the game left, right, middle from 0. Further buttons just
// move down by one, so 4 becomes 3.
int ToButton(uint8_t button) {
    switch (button) {
        case SDL_BUTTON_LEFT: return 0;
        case SDL_BUTTON_RIGHT: return 1;
        case SDL_BUTTON_MIDDLE: return 2;
        default: return button - 1;
    }
}

void HandleInput(const SDL_Event& event) {
    SystemPads::Handle(event);
    switch (event.type) {
        case SDL_KEYDOWN:
        // The scancode is the key's place on the keyboard, whatever letter the system's layout
        // puts there.
        case SDL_KEYUP: return InputFeed::Key(Keyboard::KeyAt(event.key.keysym.scancode), event.type == SDL_KEYDOWN);
        case SDL_TEXTINPUT: return InputFeed::Text(event.text.text);
        case SDL_TEXTEDITING: return InputFeed::Compose(event.edit.text);
        // SDL leaves the memory of this longer text to the receiver, so it is freed, but only
        // after Compose has read it.
        case SDL_TEXTEDITING_EXT: InputFeed::Compose(event.editExt.text); return SDL_free(event.editExt.text);
        case SDL_MOUSEMOTION: return InputFeed::MoveMouse(FromWindow(event.motion.x, event.motion.y));
        case SDL_MOUSEBUTTONDOWN:
        case SDL_MOUSEBUTTONUP:
            // The mouse moves first, so that the press or release counts where it happened.
            InputFeed::MoveMouse(FromWindow(event.button.x, event.button.y));
            return InputFeed::MouseButton(ToButton(event.button.button), event.button.state == SDL_PRESSED);
        case SDL_MOUSEWHEEL: return InputFeed::MouseWheel(event.wheel.preciseY);
        case SDL_FINGERDOWN:
            return InputFeed::TouchDown(NumberOfFinger(event.tfinger.fingerId), FromTouch(event.tfinger),
                                        event.tfinger.pressure);
        case SDL_FINGERMOTION:
            return InputFeed::TouchMove(NumberOfFinger(event.tfinger.fingerId), FromTouch(event.tfinger),
                                        event.tfinger.pressure);
        case SDL_FINGERUP: {
            // The number is fetched before its place is freed, and the last position goes out
            // before the finger does.
            int finger = NumberOfFinger(event.tfinger.fingerId);
            InputFeed::TouchMove(finger, FromTouch(event.tfinger), event.tfinger.pressure);
            InputFeed::TouchUp(finger);
            s_fingers[finger] = kNoFinger;
            return;
        }
        case SDL_WINDOWEVENT:
            if (event.window.event == SDL_WINDOWEVENT_FOCUS_GAINED) Program::SetFocused(true);
            if (event.window.event == SDL_WINDOWEVENT_FOCUS_LOST) Program::SetFocused(false);
            return;
        case SDL_APP_WILLENTERBACKGROUND: return Program::SetPaused(true);
        case SDL_APP_DIDENTERFOREGROUND: return Program::SetPaused(false);
        default: return;
    }
}
}  // namespace

void SystemEvents::Open() {
    // The game makes its own mouse from touches.
    SDL_SetHint(SDL_HINT_TOUCH_MOUSE_EVENTS, "0");
    // The other way round as well: otherwise a click could also arrive as a finger.
    SDL_SetHint(SDL_HINT_MOUSE_TOUCH_EVENTS, "0");
    // Lets long compositions arrive whole, as SDL_TEXTEDITING_EXT, instead of in the short fixed
    // buffer of the plain event.
    SDL_SetHint(SDL_HINT_IME_SUPPORT_EXTENDED_TEXT, "1");
    SDL_SetHint(SDL_HINT_IME_SHOW_UI, "1");
    if (SDL_InitSubSystem(SDL_INIT_EVENTS) != 0) Log::Warning("There are no events: {0}", SDL_GetError());
    // Without pads, a controller that happens to be plugged in can't take part in an unattended
    // run.
    if (!SystemInfo::isUnattended) SystemPads::Open();
}

void SystemEvents::Close() {
    SystemPads::Close();
    SDL_QuitSubSystem(SDL_INIT_EVENTS);
}

// The places of fingers and the mouse are reckoned from the window's size, so no news of it may come meanwhile.
void SystemEvents::Handle(bool isInputHeard) {
    // SDL_PeepEvents below only takes what is already queued, unlike SDL_PollEvent, which would
    // collect more in the middle of the loop.
    SDL_PumpEvents();
    Display::BeginFrame();
    WindowPlace::EachFrame();
    for (SDL_Event event; SDL_PeepEvents(&event, 1, SDL_GETEVENT, SDL_FIRSTEVENT, SDL_LASTEVENT) > 0;) {
        // Heard even when input isn't, so the program can still be ended. The queue is emptied in
        // either case, and old input doesn't pile up for later.
        if (event.type == SDL_QUIT) Program::Quit();
        if (isInputHeard) HandleInput(event);
    }
}
