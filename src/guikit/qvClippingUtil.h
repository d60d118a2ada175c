#pragma once
#include <span>

struct Plane;
class qvRenderData;

struct qvClippingUtil {
    // Appends the parts of all triangles that lie on the side to which the planes look, as they stand in the world.
    static void Clip(std::span<const Plane> planes, const qvRenderData* source, qvRenderData* dest);
};
