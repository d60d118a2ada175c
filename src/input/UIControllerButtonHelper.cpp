#include "input/UIControllerButtonHelper.h"

#include "engine/Core.h"

namespace UIControllerButtonHelper {

std::string GetControllerButtonSpriteName(InputControlType controlType, GameOptionsControllerSymbology symbology) {
    return NotBuiltYet();
}

std::string GetUnifiedControllerButtonTag(InputControlType controlType, GameOptionsControllerSymbology symbology) {
    std::string spriteName = GetControllerButtonSpriteName(controlType, symbology);
    return spriteName.empty() ? ToText(controlType) : "[sprite \"" + spriteName + "\"]";
}

std::string GetUnifiedControllerButtonTag(std::string_view weirdControl, GameOptionsControllerSymbology symbology) {
    return NotBuiltYet();
}

}  // namespace UIControllerButtonHelper
