/*
 * Works out which part of the screen the picture fills and converts positions and sizes between
 * the two. ASPECT chooses the shape, RectFor fits it into the screen, and the conversions and
 * camera set-up build on that rectangle. The results are computed afresh from the display's size
 * on each call, so a resized window needs no notice here, but cameras keep their old rectangle
 * until they are maintained again.
 */
#include "core/OrvikCameraUtility.h"

#include "engine/gfx/Camera.h"
#include "engine/gfx/Display.h"
#include "engine/math/Mathf.h"

namespace OrvikCameraUtility {

std::optional<float> OverrideAspect;
bool IsAboveControls = false;
static constexpr float kWide = 16.0f / 9.0f;

// Multiplies whole numbers, as divided floats might miss equality by a rounding error: 1920 * 9
// and 1080 * 16 are both 17280.
static bool IsExactlyWide(int width, int height) { return width * 9 == height * 16; }

float ASPECT() {
    if (OverrideAspect) return *OverrideAspect;
    return std::max(kWide, static_cast<float>(Display::Width()) / Display::Height());
}

// A screen of 2560 by 1080 has 4/3 of the wide aspect, which makes 640 pixels across and, through
// V_PIXELS, again 270 down.
int H_PIXELS() { return Mathf::RoundToInt(ASPECT() / kWide * 480); }
int V_PIXELS() { return Mathf::RoundToInt(H_PIXELS() / ASPECT()); }

static Rect RectFor(float aspect) {
    int width = Display::Width(), height = Display::Height();
    if (IsExactlyWide(width, height)) return {0, 0, 1, 1};
    float screenAspect = static_cast<float>(width) / height;
    // The picture is narrower than the screen, so the bars stand at its sides.
    if (aspect < screenAspect) {
        float bars = 1 - aspect / screenAspect;
        return {bars / 2, 0, 1 - bars, 1};
    }
    // On a 4:3 screen a 16:9 picture leaves 1 - 0.75 = 0.25 for bars: it starts at 0.125, or at
    // 0.25 when all of it goes below.
    float bars = 1 - screenAspect / aspect;
    return {0, IsAboveControls ? bars : bars / 2, 1, 1 - bars};
}

Rect GetRect() { return RectFor(ASPECT()); }

Vector2 ConvertGameViewportToScreenViewport(Vector2 pos) {
    Rect rect = GetRect();
    return rect.Min() + pos * rect.Size();
}

Vector2 ConvertScreenToGameViewport(Vector2 pixel) {
    const Rect rect = GetRect();
    // Points on the bars come out below 0 or above 1; they aren't clamped.
    return {(pixel.x / static_cast<float>(Display::Width()) - rect.x) / rect.width,
            (pixel.y / static_cast<float>(Display::Height()) - rect.y) / rect.height};
}

Vector2 GetTargetScreenResolution(Vector2 inResolution) {
    if (IsExactlyWide(static_cast<int>(inResolution.x), static_cast<int>(inResolution.y))) return inResolution;
    // One side is only ever enlarged: 1024 by 768 at 16:9 has a stretch of 0.75 and becomes 1365
    // by 768.
    float stretch = inResolution.x / inResolution.y / ASPECT();
    if (stretch > 1) return {inResolution.x, Mathf::Round(stretch * inResolution.y)};
    return {Mathf::Round(inResolution.x / stretch), inResolution.y};
}

void MaintainCameraAspect(Camera* c) { MaintainCameraAspectForceAspect(c, ASPECT()); }

void MaintainCameraAspectForceAspect(Camera* c, float forcedAspect) {
    Rect rect = RectFor(forcedAspect);
    float safeArea = Mathf::Clamp01(SafeArea());
    // Shrinks about the middle: a safe area of 0.9 leaves a margin of 0.05 of the rectangle on
    // every side.
    c->rect = Rect(rect.Min() + rect.Size() * ((1 - safeArea) / 2), rect.Size() * safeArea);
}

Camera* GenerateBackgroundCamera() {
    GameObject* object = GameObject::Create("BackgroundCamera");
    object->transform()->SetPosition({-1000, -1000, 0});
    auto* camera = object->AddComponent<Camera>();
    camera->orthographicSize = 1;
    camera->depth = -5;
    camera->cullingMask = 0;  // it clears the screen, and nothing stands there
    return camera;
}

}  // namespace OrvikCameraUtility
