/*
 * Shortens a row of sprites from first to last once lit, at a steady pace that uses up their
 * summed length in the given duration, and keeps a spark at the burning end.
 */
#include "world/explosions/FuseController.h"

#include "core/OrvikTime.h"
#include "engine/scene/Members.h"
#include "render/spkTiledSprite.h"

CLASS(FuseController, Component, fuseSegments, sparkVfxPrefab, sparkInstance, duration);
METHODS(FuseController, Trigger);

void FuseController::WhenStarted() {
    for (const spkTiledSprite* segment : fuseSegments) TotalPixelLength += segment->dimensions().x;
}

void FuseController::EachFrame() {
    if (!m_triggered) return;
    // A fuse of 100 pixels with a duration of 5 loses 2 pixels in a frame of 0.1 seconds.
    float burnt = TotalPixelLength / duration * OrvikTime::DeltaTime();
    UsedPixelLength += burnt;
    for (spkTiledSprite* segment : fuseSegments) {
        const Vector2 size = segment->dimensions();
        if (size.x <= 0) continue;
        const float part = std::min(burnt, size.x);
        segment->SetDimensions({size.x - part, size.y});
        // What a short segment can't absorb carries over to the next within the same frame.
        burnt -= part;
        if (burnt <= 0) return ShowSpark(*segment);
    }
    if (sparkInstance) sparkInstance->gameObject()->Destroy();
}

void FuseController::ShowSpark(const spkTiledSprite& segment) {
    constexpr float kPixel = 0.0625f;
    if (!sparkInstance && sparkVfxPrefab)
        sparkInstance = GameObject::Instantiate(sparkVfxPrefab, transform())->transform();
    if (sparkInstance)
        sparkInstance->SetPosition(segment.transform()->TransformPoint({segment.dimensions().x * kPixel, 0, 0}));
}
