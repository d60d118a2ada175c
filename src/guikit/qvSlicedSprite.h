#pragma once
#include "guikit/qvSprite.h"

// A sprite whose borders keep their size.
class qvSlicedSprite : public qvSprite {
public:
    // Appends it; the material is the caller's.
    static void renderSprite(qvRenderData* renderData, const RenderOptions& options);

    void OnRebuildRenderData() override;
};
