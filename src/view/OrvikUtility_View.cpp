/*
 * Converts between world points and view coordinates from 0 to 1. In Camera mode the main camera's
 * rays are cut with the plane z = 0; in Gameplay mode a box of fixed size in tiles, divided by the
 * override zoom, is laid around the point that Camera mode finds at the screen's centre.
 */
#include "view/OrvikUtility_View.h"

#include "core/OrvikCameraUtility.h"
#include "engine/gfx/Camera.h"
#include "engine/gfx/Display.h"
#include "input/CommonHelper.h"
#include "run/GameManager.h"
#include "view/camera/CameraController.h"

namespace OrvikUtility {

static CameraController* MainCamera() { return GameManager::Instance()->MainCameraController(); }

// Where the view's ray through a point meets the ground.
static Vector3 MeetGround(const Ray& ray) { return ray.PointAt(-ray.origin.z / ray.direction.z); }

Vector3 ViewportToWorldpoint(Vector2 viewportPos, ViewportType viewportType) {
    if (viewportType == ViewportType::Camera) return MeetGround(MainCamera()->Camera()->ViewportToRay(viewportPos));
    // A zoom of 0 counts as 1. At 2 the box is 15 by 8.4375, so (1, 1) lies 7.5 to the right of
    // the centre.
    const float zoom = MainCamera()->OverrideZoomScale();
    Vector2 size = Vector2(c_screenWidthTiles, c_screenHeightTiles) / (zoom != 0 ? zoom : 1);
    return Vector2(ScreenCenterWorldPoint()) + (viewportPos - Vector2(0.5f, 0.5f)) * size;
}

Vector3 ScreenCenterWorldPoint() { return ViewportToWorldpoint({0.5f, 0.5f}, ViewportType::Camera); }

Vector2 WorldPointToViewport(Vector3 worldPoint, ViewportType viewportType) {
    if (viewportType == ViewportType::Camera) return MainCamera()->Camera()->WorldToViewport(worldPoint);
    // Nothing is clamped: points outside the box give values below 0 or above 1.
    Vector2 min = ViewportToWorldpoint({0, 0}, viewportType), max = ViewportToWorldpoint({1, 1}, viewportType);
    Vector2 offset = Vector2(worldPoint) - min;
    return {offset.x / (max.x - min.x), offset.y / (max.y - min.y)};
}

// In Gameplay mode at zoom 1, a buffer of 0.1 adds 3 units left and right. Points exactly on the
// edge don't count as visible.
bool PointIsVisible(Vector2 flatPoint, float percentBuffer, ViewportType viewportType) {
    Vector2 min = ViewportToWorldpoint({0, 0}, viewportType), max = ViewportToWorldpoint({1, 1}, viewportType);
    Vector2 margin = (max - min) * percentBuffer;
    min -= margin;
    max += margin;
    return flatPoint.x > min.x && flatPoint.x < max.x && flatPoint.y > min.y && flatPoint.y < max.y;
}

Vector3 GetMinimapViewportPosition(Vector2 pos) { return OrvikCameraUtility::ConvertScreenToGameViewport(pos); }

Vector3 GetMousePosition() { return MeetGround(MainCamera()->Camera()->ScreenToRay(CommonHelper::MousePosition())); }

}  // namespace OrvikUtility
