/*
 * Turns sizes in millimetres into pixels of this screen, and those into fonts and units of the
 * canvas; without fingers the minimum is 0 and labels keep their own size.
 */
#include "input/Fingers.h"

#include <cmath>

#include "engine/platform/Screen.h"
#include "engine/widgets/Label.h"
#include "guikit/qvGame.h"
#include "input/AimDevice.h"

static float ToPixels(float millimetres) {
    constexpr float kInch = 25.4f;
    // At 254 dots per inch, 7.2 millimetres make 72 pixels.
    return AimDevice::UsesFingers() ? millimetres * static_cast<float>(Screen::DotsPerInch()) / kInch : 0;
}

float InHand::SmallestButton() { return ToPixels(7.2f); }
float InHand::SmallestCapitals() { return ToPixels(2.25f); }
ANSWER(qvGame::SmallestCapitals, InHand::SmallestCapitals);

int InHand::SmallestFont() {
    constexpr float kCapitals = 0.72f;  // of a font's size
    // Capitals of 22.5 pixels need a font of 31.25, which is rounded up to 32.
    return static_cast<int>(std::ceil(SmallestCapitals() / kCapitals));
}

float InHand::InUnitsOf(const LayoutRect& rect, float pixels) {
    const std::optional<Rect> unit = rect.ScreenAreaOf({0, 0, 1, 1});
    // If one unit covers 4 pixels, 40 pixels are 10 units.
    return unit && unit->height > 0 ? pixels / unit->height : 0;
}

float InHand::LettersOf(const Label& label) {
    return std::max(static_cast<float>(label.fontSize), InUnitsOf(label, static_cast<float>(SmallestFont())));
}

float InHand::WidthOf(Label& label) {
    constexpr float kRounding = 1.03f;  // each letter takes whole pixels
    return kRounding * label.PreferredWidth() * LettersOf(label) / static_cast<float>(label.fontSize);
}
