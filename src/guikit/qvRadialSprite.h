#pragma once
#include "guikit/qvSprite.h"

// A sprite that is uncovered around a point of it, clockwise.
class qvRadialSprite : public qvSprite {
public:
    qvPivotPoint fillOrigin = qvPivotPoint::MiddleCenter;

    qvPivotPoint FillOrigin() const { return fillOrigin; }
    void SetFillOrigin(qvPivotPoint value) { Change(fillOrigin, value); }
    void OnRebuildRenderData() override;
};
