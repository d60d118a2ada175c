#pragma once
#include <vector>

#include "engine/core/Enum.h"

ENUM(ScreenOrientation, Portrait = 1, PortraitUpsideDown = 2, LandscapeLeft = 3, LandscapeRight = 4);

struct Resolution {
    int width = 0;
    int height = 0;
    int refreshRate = 60;

    bool operator==(const Resolution&) const = default;
};

// The screen that the game's window is on; the picture itself is the Display's. Without a window it is as large as the
// picture.
namespace Screen {
ScreenOrientation Orientation();
Resolution CurrentResolution();
// From the smallest to the largest, each once.
std::vector<Resolution> Resolutions();
bool IsFullscreen();
// Phones keep theirs.
void SetResolution(int width, int height, bool isFullscreen);

// What isn't known is that of a phone.
int DotsPerInch();
// For pictures of another device; 0 for the screen's own.
void SetDotsPerInch(int dots);

void SetCursorVisible(bool isVisible);
}  // namespace Screen
