/*
 * Hides and shows the core UI and the lower panels together under one reason; Show takes the two
 * steps in reverse order.
 */
#include "core/shown/Hud.h"

void Hud::Hide(const std::string& reason) {
    Hud* hud = Instance();
    if (!hud) return;
    hud->HideCoreUI(reason);
    hud->ToggleLowerPanels(false, false, reason);
}

void Hud::Show(const std::string& reason) {
    Hud* hud = Instance();
    if (!hud) return;
    hud->ToggleLowerPanels(true, false, reason);
    hud->ShowCoreUI(reason);
}
