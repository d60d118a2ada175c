/*
 * Uses the system's clipboard through SDL or, when that isn't to be shared, a string of the
 * program's own.
 */
#include "engine/platform/Clipboard.h"

#include <SDL2/SDL.h>

#include "engine/gfx/Display.h"

namespace {
std::string s_ownText;

bool IsShared() { return Display::Window() && !Time::HasFixedSteps(); }
}  // namespace

std::string Clipboard::Text() {
    if (!IsShared()) return s_ownText;
    // SDL hands over memory that the caller must release with SDL_free.
    std::unique_ptr<char, decltype(&SDL_free)> text(SDL_GetClipboardText(), SDL_free);
    return text ? text.get() : "";
}

void Clipboard::SetText(const std::string& text) {
    if (!IsShared())
        s_ownText = text;
    else if (SDL_SetClipboardText(text.c_str()) != 0)
        Log::Warning("The clipboard takes no text: {0}", SDL_GetError());
}
