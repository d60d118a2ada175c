#pragma once
#include <optional>

#include "core/Question.h"
#include "engine/math/Rect.h"

class Camera;

// The game's picture on screens of every shape: 480 by 270 game pixels at 16:9, more to the sides on wider screens, and
// bars above and below on narrower ones.
namespace OrvikCameraUtility {
// In place of the screen's own shape, for sequences that were made for one.
extern std::optional<float> OverrideAspect;
// Both bars of narrow screens lie below the picture, and on them the controls for fingers.
extern bool IsAboveControls;

// Width by height.
float ASPECT();
int H_PIXELS();
int V_PIXELS();
// The part of the screen that the game fills, 0 to 1.
Rect GetRect();
inline Vector2 GetRectSize() { return GetRect().Size(); }
Vector2 ConvertGameViewportToScreenViewport(Vector2 pos);
// From pixels of the screen, counted from its lower left corner.
Vector2 ConvertScreenToGameViewport(Vector2 pixel);
// A size of the screen stretched to the game's shape.
Vector2 GetTargetScreenResolution(Vector2 inResolution);

// The share of the screen that surely isn't cut off.
inline constinit Question<float()> SafeArea([] { return 1.0f; });
// Lets the camera draw into the game's part of the screen, shrunk to the safe area.
void MaintainCameraAspect(Camera* c);
void MaintainCameraAspectForceAspect(Camera* c, float forcedAspect);
// Paints the whole screen black, before all others.
Camera* GenerateBackgroundCamera();
}  // namespace OrvikCameraUtility
