#pragma once
#include "engine/platform/Screen.h"

struct DisplayOptions;

// How large the game's window is and where it stands: on a screen, and as the player has left it on this device.
namespace WindowPlace {
constexpr Resolution kLeast{480, 270};  // in which texts can still be read

// The wanted size if the room beside the screen's panels is enough for it, else the largest that leaves some for the
// window's edges and shows the game's pixels evenly.
Resolution Fit(Resolution wanted, Resolution room);
void MoveToMiddle(Resolution size);

// For a window that is about to be opened. Its changes are remembered from now on.
void Recall(DisplayOptions& options);
// Not at the first start.
bool WasRecalled();
void EachFrame();
}  // namespace WindowPlace
