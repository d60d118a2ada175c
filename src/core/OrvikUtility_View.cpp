/*
 * Each function here returns what NotBuiltYet() gives, in its own return type, and reads none of
 * its arguments; no position or visibility is worked out from them.
 */
#include "core/OrvikUtility.h"

namespace OrvikUtility {

Vector3 ViewportToWorldpoint(Vector2 viewportPos, ViewportType viewportType) { return NotBuiltYet(); }
Vector3 ScreenCenterWorldPoint() { return NotBuiltYet(); }
Vector2 WorldPointToViewport(Vector3 worldPoint, ViewportType viewportType) { return NotBuiltYet(); }
bool PointIsVisible(Vector2 flatPoint, float percentBuffer, ViewportType viewportType) { return NotBuiltYet(); }
Vector3 GetMinimapViewportPosition(Vector2 pos) { return NotBuiltYet(); }
Vector3 GetMousePosition() { return NotBuiltYet(); }

}  // namespace OrvikUtility
