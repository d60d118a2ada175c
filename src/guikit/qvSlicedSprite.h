#pragma once
#include "guikit/qvSprite.h"

// A sprite whose borders keep their size.
class qvSlicedSprite : public qvSprite {
public:
    void OnRebuildRenderData() override;
};
