// Without the engine's headers: X has other things of the same names.
#include "engine/platform/ScreenRooms.h"

#include <SDL2/SDL.h>
#include <SDL2/SDL_syswm.h>
#include <X11/Xatom.h>
#include <X11/extensions/Xrandr.h>

namespace {
// Some desktops name only the first screen's part of it.
SDL_Rect RoomBesidePanels(Display* system, const SDL_Rect& screen) {
    const Atom name = XInternAtom(system, "_NET_WORKAREA", False);
    Atom type = 0;
    int bits = 0;
    unsigned long count = 0, rest = 0;
    unsigned char* bytes = nullptr;
    XGetWindowProperty(system, DefaultRootWindow(system), name, 0, 4, False, XA_CARDINAL, &type, &bits, &count, &rest,
                       &bytes);
    SDL_Rect room = screen;
    if (count == 4) {
        const long* area = reinterpret_cast<const long*>(bytes);
        const SDL_Rect all{static_cast<int>(area[0]), static_cast<int>(area[1]), static_cast<int>(area[2]),
                           static_cast<int>(area[3])};
        if (!SDL_IntersectRect(&screen, &all, &room)) room = screen;
    }
    if (bytes) XFree(bytes);
    return room;
}

// Asked once: for a server that doesn't, Xlib complains each time.
bool KnowsScreens(Display* system) {
    int major = 0, minor = 0;
    static const bool isKnown = XRRQueryVersion(system, &major, &minor) && major * 10 + minor >= 15;
    return isKnown;
}

// SDL knows screens as they were when it first saw them, also those that were moved, made smaller or turned off since.
std::vector<SDL_Rect> RoomsInX(Display* system) {
    int count = 0;
    XRRMonitorInfo* screens = XRRGetMonitors(system, DefaultRootWindow(system), True, &count);
    std::vector<SDL_Rect> rooms;
    for (int i = 0; i < count; ++i)
        rooms.push_back(RoomBesidePanels(system, {screens[i].x, screens[i].y, screens[i].width, screens[i].height}));
    if (screens) XRRFreeMonitors(screens);
    return rooms;
}
}  // namespace

std::vector<SDL_Rect> ScreenRooms(SDL_Window* window) {
    SDL_SysWMinfo system;
    SDL_VERSION(&system.version);
    if (SDL_GetWindowWMInfo(window, &system) && system.subsystem == SDL_SYSWM_X11 &&
        KnowsScreens(system.info.x11.display))
        return RoomsInX(system.info.x11.display);
    std::vector<SDL_Rect> rooms(SDL_GetNumVideoDisplays());
    for (size_t i = 0; i < rooms.size(); ++i) SDL_GetDisplayUsableBounds(static_cast<int>(i), &rooms[i]);
    return rooms;
}
