#pragma once
#include <vector>

#include "engine/core/Enum.h"

ENUM(ScreenOrientation, Portrait = 1, PortraitUpsideDown = 2, LandscapeLeft = 3, LandscapeRight = 4);

class Texture;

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
// What is asked for here is seen from the next frame on.
bool IsFullscreen();
// The window comes back in its size and place. Phones are always full.
void SetFullscreen(bool isFullscreen);
bool IsMaximized();
void Maximize();
// It then stands in the middle.
void SetWindowSize(int width, int height);
void SetIcon(Texture* picture);

// What isn't known is that of a phone.
int DotsPerInch();
// For pictures of another device; 0 for the screen's own.
void SetDotsPerInch(int dots);

// While somebody aims with the mouse, the game draws its own pointer, which can't leave the picture.
void SetAiming(bool isAiming);
}  // namespace Screen
