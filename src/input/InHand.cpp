#include "input/Fingers.h"

#include <cmath>

#include "engine/platform/Screen.h"
#include "engine/widgets/LayoutRect.h"
#include "guikit/qvGame.h"
#include "input/AimDevice.h"

static float ToPixels(float millimetres) {
    constexpr float kInch = 25.4f;
    return AimDevice::UsesFingers() ? millimetres * static_cast<float>(Screen::DotsPerInch()) / kInch : 0;
}

float InHand::SmallestButton() { return ToPixels(7.2f); }
float InHand::SmallestCapitals() { return ToPixels(2.25f); }
ANSWER(qvGame::SmallestCapitals, InHand::SmallestCapitals);

int InHand::SmallestFont() {
    constexpr float kCapitals = 0.72f;  // of a font's size
    return static_cast<int>(std::ceil(SmallestCapitals() / kCapitals));
}

float InHand::InUnitsOf(const LayoutRect& rect, float pixels) {
    const std::optional<Rect> unit = rect.ScreenAreaOf({0, 0, 1, 1});
    return unit && unit->height > 0 ? pixels / unit->height : 0;
}
