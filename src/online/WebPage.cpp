/*
 * Shows a text of the game in a confirm window if the address begins with #, and hands http and
 * https addresses to the system through SDL.
 */
#include "online/WebPage.h"

#include <SDL2/SDL.h>

#include "app/GameEntry.h"
#include "app/UIExtension.h"

void WebPage::Open(const std::string& address) {
    UIComponent* ui = GameEntry::UI();
    if (address.starts_with('#'))
        return UIExtension::OpenCommonConfirmWindow(ui, "", UIExtension::GetLocalString(ui, address), [] {}, {});
    const bool isPage = address.starts_with("https://") || address.starts_with("http://");
    // With fixed time steps nothing is opened.
    if (isPage && !Time::HasFixedSteps() && SDL_OpenURL(address.c_str()) != 0)
        Log::Warning("{0} can't be shown: {1}", address, SDL_GetError());
}
