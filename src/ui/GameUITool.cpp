/*
 * Finds which edges of the screen the safe area leaves free and how wide those strips are.
 * Detected measures at the first request and hands out that same result afterwards.
 */
#include "ui/GameUITool.h"

#include "engine/gfx/Display.h"
#include "engine/platform/Screen.h"

using ScreenKind = GameUITool::ScreenKind;

namespace {
// The notches at both ends of an axis, and what a screen with them is called.
struct Kinds {
    ScreenKind atStart, atBoth, atEnd;
};

// With a whole of 1000, a start of 50 and a length of 900, the rest is 50, so both ends have a
// notch. A notch is written only when above 0, so the caller has to zero both first.
ScreenKind FindNotches(float start, float length, float whole, const Kinds& kinds, float& startNotch, float& endNotch) {
    const float rest = whole - start - length;
    if (start > 0) startNotch = start;
    if (rest > 0) endNotch = rest;
    return start > 0 ? (rest > 0 ? kinds.atBoth : kinds.atStart) : rest > 0 ? kinds.atEnd : ScreenKind::None;
}
}  // namespace

const GameUITool& GameUITool::Detected() {
    GameUITool* tool = Instnace();
    if (!tool->_IsInit) tool->Detect();
    return *tool;
}

void GameUITool::Detect() {
    using enum GameUIToolScreenType;
    // Set first, so Detected won't measure again.
    _IsInit = true;
    downNotchHeight = topNotchHeight = leftNotchHeight = rightNotchHeight = 0;
    safeArea = Display::SafeArea();
    const auto width = static_cast<float>(Display::Width()), height = static_cast<float>(Display::Height());
    _IsNotch = safeArea.width != width || safeArea.height != height;
    const ScreenOrientation held = Screen::Orientation();
    // Held across, the notches are sought at left and right; otherwise at top and bottom.
    const bool isAcross = held == ScreenOrientation::LandscapeLeft || held == ScreenOrientation::LandscapeRight;
    if (!_IsNotch)
        screenType = NoNotch;
    else if (isAcross)
        screenType = FindNotches(safeArea.x, safeArea.width, width, {LeftIsNotch, LeftAndRightIsNotch, RightIsNotch},
                                 leftNotchHeight, rightNotchHeight);
    else
        screenType = FindNotches(safeArea.y, safeArea.height, height, {TopIsNotch, TopAndDownIsNotch, DownIsNotch},
                                 topNotchHeight, downNotchHeight);
}
