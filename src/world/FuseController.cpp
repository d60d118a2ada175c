/*
 * Shortens a row of tiled sprites at a steady rate after Trigger was called. WhenStarted adds up
 * their widths once, and EachFrame turns that sum and the duration into pixels to remove.
 */
#include "core/OrvikTime.h"
#include "engine/core/Members.h"
#include "render/spkTiledSprite.h"

// A fuse that burns piece by piece once it is lit.
class FuseController : public Component {
public:
    std::vector<Ref<spkTiledSprite>> fuseSegments;  // as they burn
    Ref<GameObject> sparkVfxPrefab;
    Ref<Transform> sparkInstance;  // at the end that burns
    float duration = 5;
    float TotalPixelLength = 0;
    float UsedPixelLength = 0;

    void Trigger() { m_triggered = true; }

    void WhenStarted() override {
        for (const spkTiledSprite* segment : fuseSegments) TotalPixelLength += segment->dimensions().x;
    }
    void EachFrame() override {
        if (!m_triggered) return;
        // With 100 pixels and a duration of 5, a frame of 0.1 seconds burns 2. The duration must
        // be above zero.
        float burnt = TotalPixelLength / duration * OrvikTime::DeltaTime();
        UsedPixelLength += burnt;
        for (spkTiledSprite* segment : fuseSegments) {
            const Vector2 size = segment->dimensions();
            // What one segment can't supply passes to the next: 5 pixels against a width of 3
            // leave 2.
            const float part = std::min(burnt, size.x);
            if (part > 0) segment->SetDimensions({size.x - part, size.y});
            burnt -= part;
            if (burnt <= 0) return;
        }
    }

private:
    bool m_triggered = false;
};
CLASS(FuseController, Component, fuseSegments, sparkVfxPrefab, sparkInstance, duration);
METHODS(FuseController, Trigger);
