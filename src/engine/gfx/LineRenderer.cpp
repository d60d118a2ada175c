/*
 * Builds the band from the points, spacing them evenly by index: the middle one of three gets 0.5
 * whatever the distances.
 */
#include "engine/gfx/LineRenderer.h"

CLASS(LineRenderer, RibbonRenderer, points);

const Mesh* LineRenderer::MeshToDraw() {
    std::vector<Point> ribbon;
    for (size_t i = 0; i < points.size(); ++i)
        ribbon.push_back({points[i], static_cast<float>(i) / static_cast<float>(points.size() - 1)});
    return BuildRibbon(ribbon);
}
