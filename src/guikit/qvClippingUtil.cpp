#include "guikit/qvClippingUtil.h"

void qvClippingUtil::Clip(std::span<const Plane> planes, const qvRenderData* source, qvRenderData* dest) {
    NotBuiltYet();
}
