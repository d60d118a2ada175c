#pragma once
#include "engine/Core.h"

class spkTiledSprite;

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
    bool IsBurnt() const { return m_triggered && UsedPixelLength >= TotalPixelLength; }

    void WhenStarted() override;
    void EachFrame() override;

private:
    void ShowSpark(const spkTiledSprite& segment);

    bool m_triggered = false;
};
