#pragma once
#include "core/SingletonBase.h"
#include "engine/math/Rect.h"

ENUM(GameUIToolScreenType, None = 0, NoNotch = 1, TopIsNotch = 2, TopAndDownIsNotch = 3, DownIsNotch = 4,
     LeftIsNotch = 5, LeftAndRightIsNotch = 6, RightIsNotch = 7);

// Where the phone's screen has a notch. Found out once, at the first question; sizes are pixels.
class GameUITool : public SingletonBase<GameUITool> {
public:
    using ScreenKind = GameUIToolScreenType;

    static bool IsNotch() { return Detected()._IsNotch; }
    static ScreenKind ScreenType() { return Detected().screenType; }
    static Rect SafeArea() { return Detected().safeArea; }
    static float DownNotchHeight() { return Detected().downNotchHeight; }
    static float TopNotchHeight() { return Detected().topNotchHeight; }
    static float LeftNotchHeight() { return Detected().leftNotchHeight; }
    static float RightNotchHeight() { return Detected().rightNotchHeight; }

    // Looks at the screen as it is now.
    void Detect();

private:
    static const GameUITool& Detected();

    bool _IsInit = false;
    bool _IsNotch = false;
    ScreenKind screenType = ScreenKind::None;
    Rect safeArea;
    float downNotchHeight = 0, topNotchHeight = 0, leftNotchHeight = 0, rightNotchHeight = 0;
};
