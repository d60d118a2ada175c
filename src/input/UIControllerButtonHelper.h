#pragma once
#include <string>
#include <string_view>

#include "engine/input/InputControlType.h"

enum class GameOptionsControllerSymbology : int;

// Pictures of a pad's buttons, for texts.
namespace UIControllerButtonHelper {
// The sprite's name in the GUI's atlas; empty when there is none.
std::string GetControllerButtonSpriteName(InputControlType controlType, GameOptionsControllerSymbology symbology);
// Markup that shows the sprite, or else the control's name.
std::string GetUnifiedControllerButtonTag(InputControlType controlType, GameOptionsControllerSymbology symbology);
// Of "RightStick" as a whole, and of "Teleporter".
std::string GetUnifiedControllerButtonTag(std::string_view weirdControl, GameOptionsControllerSymbology symbology);
}  // namespace UIControllerButtonHelper
