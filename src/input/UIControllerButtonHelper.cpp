/*
 * Finds the picture for a pad's control in a fixed table and wraps its name in markup for texts. A
 * lookup goes by control first and then by symbology, which picks one of three columns.
 * GetUnifiedControllerButtonTag builds on that lookup and falls back to the control's name in
 * plain text. Its overload for names given as text doesn't use the table, since whole sticks and
 * the teleporter have no row there.
 */
#include "input/UIControllerButtonHelper.h"

#include "engine/Core.h"
#include "run/GameOptions.h"

namespace UIControllerButtonHelper {

namespace {
// One row for a control. GetControllerButtonSpriteName reads shapes for PS4, letters for Xbox and
// others for Switch, so the three texts of a new row must be in that order.
struct Glyph {
    InputControlType control;
    const char *shapes, *letters, *others;  // in the order of the symbologies
};
using enum InputControlType;
// The face buttons are matched by their place on the pad, not by their letter: Action1 is the
// lowest one, which is A on an Xbox pad but B on a Switch pad. Several controls may share a
// sprite, such as Start and Options, but a control should have one row, because the search stops
// at the first.
constexpr Glyph kGlyphs[] = {{LeftStickUp, "ps4_LS_up", "xbone_LS", "ps4_LS"},
                             {LeftStickDown, "ps4_LS_down", "xbone_LS", "ps4_LS"},
                             {LeftStickLeft, "ps4_LS_left", "xbone_LS", "ps4_LS"},
                             {LeftStickRight, "ps4_LS_right", "xbone_LS", "ps4_LS"},
                             {LeftStickButton, "ps4_L3", "xbone_L3", "switch_l3"},
                             {RightStickUp, "ps4_RS_up", "xbone_RS", "ps4_RS"},
                             {RightStickDown, "ps4_RS_down", "xbone_RS", "ps4_RS"},
                             {RightStickLeft, "ps4_RS_left", "xbone_RS", "ps4_RS"},
                             {RightStickRight, "ps4_RS_right", "xbone_RS", "ps4_RS"},
                             {RightStickButton, "ps4_R3", "xbone_R3", "switch_r3"},
                             {DPadUp, "ps4_dpad_up", "xbone_dpad_up", "switch_dpad_u"},
                             {DPadDown, "ps4_dpad_down", "xbone_dpad_down", "switch_dpad_d"},
                             {DPadLeft, "ps4_dpad_left", "xbone_dpad_left", "switch_dpad_l"},
                             {DPadRight, "ps4_dpad_right", "xbone_dpad_right", "switch_dpad_r"},
                             {LeftTrigger, "ps4_L2", "xbone_LT", "switch_zl"},
                             {RightTrigger, "ps4_R2", "xbone_RT", "switch_zr"},
                             {LeftBumper, "ps4_L1", "xbone_LB", "switch_l"},
                             {RightBumper, "ps4_R1", "xbone_RB", "switch_r"},
                             {Action1, "ps4_cross", "xbone_a", "switch_b"},
                             {Action2, "ps4_circle", "xbone_b", "switch_a"},
                             {Action3, "ps4_square", "xbone_x", "switch_y"},
                             {Action4, "ps4_triangle", "xbone_y", "switch_x"},
                             {Back, "", "xbone_select", ""},
                             {Start, "ps4_options_share", "xbone_start", "switch_plus"},
                             {Select, "ps4_options_share", "xbone_select", "switch_minus"},
                             {Options, "ps4_options_share", "xbone_start", "switch_plus"},
                             {Pause, "ps4_options_share", "xbone_start", "switch_minus"},
                             {LeftCommand, "ps4_options_share", "xbone_select", "switch_minus"},
                             {RightCommand, "ps4_options_share", "xbone_start", "switch_plus"},
                             {TouchPadButton, "ps4_flat", "", ""}};

std::string Tag(std::string_view spriteName) { return Format("[sprite \"{0}\"]", spriteName); }
}  // namespace

std::string GetControllerButtonSpriteName(InputControlType controlType, GameOptionsControllerSymbology symbology) {
    using enum GameOptionsControllerSymbology;
    // Compares only the control member of each row, from the top down. A control without a row
    // ends at std::end, which must not be dereferenced.
    const auto* glyph = std::ranges::find(kGlyphs, controlType, &Glyph::control);
    if (glyph == std::end(kGlyphs)) return "";
    switch (symbology) {
        case PS4: return glyph->shapes;
        case Xbox: return glyph->letters;
        case Switch: return glyph->others;
        // Symbologies without a column of their own end here, so a caller has to settle on one of
        // the three before asking.
        default: return "";
    }
}

std::string GetUnifiedControllerButtonTag(InputControlType controlType, GameOptionsControllerSymbology symbology) {
    std::string spriteName = GetControllerButtonSpriteName(controlType, symbology);
    // The text keeps a prompt readable where there is no picture. Action1 on a Switch pad, on the
    // other hand, becomes [sprite "switch_b"].
    return spriteName.empty() ? ToText(controlType) : Tag(spriteName);
}

std::string GetUnifiedControllerButtonTag(std::string_view weirdControl, GameOptionsControllerSymbology symbology) {
    // Only PS4 has its own pictures of whole sticks here; the other symbologies share those of the
    // Xbox pad.
    const bool isPs4 = symbology == GameOptionsControllerSymbology::PS4;
    if (weirdControl == "LeftStick") return Tag(isPs4 ? "ps4_LS" : "xbone_LS");
    if (weirdControl == "RightStick") return Tag(isPs4 ? "ps4_RS" : "xbone_RS");
    return Tag(weirdControl == "Teleporter" ? "teleport_active_001" : "");
}

}  // namespace UIControllerButtonHelper
