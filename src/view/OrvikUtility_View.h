#pragma once
#include "engine/Core.h"

ENUM(OrvikUtilityViewportType, Camera = 0, Gameplay = 1);

// What the players see of the world.
namespace OrvikUtility {
using ViewportType = OrvikUtilityViewportType;

// The part of the world that the game shows, in units.
constexpr float c_screenWidthTiles = 30.0f;
constexpr float c_screenHeightTiles = 16.875f;

Vector3 ViewportToWorldpoint(Vector2 viewportPos, ViewportType viewportType);
Vector3 ScreenCenterWorldPoint();
Vector2 WorldPointToViewport(Vector3 worldPoint, ViewportType viewportType);
// The buffer is a part of the view's size on each side.
bool PointIsVisible(Vector2 flatPoint, float percentBuffer, ViewportType viewportType);
// From a pixel of the screen to the part of it that the game fills.
Vector3 GetMinimapViewportPosition(Vector2 pos);
Vector3 GetMousePosition();
}  // namespace OrvikUtility
