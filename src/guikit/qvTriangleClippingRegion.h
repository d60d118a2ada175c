#pragma once
#include <vector>

#include "engine/math/Bounds.h"
#include "engine/math/Plane.h"

class qvControl;
class qvRenderData;
enum class qvIntersectionType : int;

// Where the children of controls may be seen: within the edges of each control above them that clips its children.
class qvTriangleClippingRegion {
public:
    qvTriangleClippingRegion() = default;
    qvTriangleClippingRegion(const qvTriangleClippingRegion& parent, qvControl* control);

    // Clips nothing, so that nobody has to tell it any bounds.
    bool IsEverything() const { return m_planes.empty(); }

    // Appends what lies inside, in the world; false when nothing does. The checksum tells the state of the controls,
    // for which an earlier result still holds.
    bool PerformClipping(qvRenderData* dest, const Bounds& bounds, uint32_t checksum, qvRenderData* data) const;

private:
    // Fills in the planes that go through the box.
    qvIntersectionType TestIntersection(const Bounds& bounds, std::vector<Plane>& intersectedPlanes) const;

    std::vector<Plane> m_planes;
};
