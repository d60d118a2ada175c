/*
 * Gathers the clipping planes of nested controls and sorts render data by them into merged whole,
 * cut or left out. The outcome is stored in the data itself along with the checksum it holds for.
 */
#include "guikit/qvTriangleClippingRegion.h"

#include "guikit/qvClippingUtil.h"
#include "guikit/qvControl.h"
#include "guikit/qvRenderData.h"

qvTriangleClippingRegion::qvTriangleClippingRegion(const qvTriangleClippingRegion& parent, qvControl* control) {
    std::array<Plane, 4> own = control->GetClippingPlanes();
    m_planes.assign(own.begin(), own.end());
    // The parent's planes already include those of its own ancestors, so one list is enough.
    m_planes.insert(m_planes.end(), parent.m_planes.begin(), parent.m_planes.end());
}

bool qvTriangleClippingRegion::PerformClipping(qvRenderData* dest, const Bounds& bounds, uint32_t checksum,
                                               qvRenderData* data) const {
    if (m_planes.empty()) {
        dest->Merge(data);
        return true;
    }
    // Inside and None can be used again while the checksum is the same. Intersecting is tested
    // anew, since the planes to cut with aren't kept.
    bool isKnown = checksum == data->Checksum && data->Intersection != qvIntersectionType::Intersecting;
    std::vector<Plane> intersectedPlanes;
    if (!isKnown) data->Intersection = TestIntersection(bounds, intersectedPlanes);
    data->Checksum = checksum;
    if (data->Intersection == qvIntersectionType::Inside) dest->Merge(data);
    if (data->Intersection == qvIntersectionType::Intersecting) qvClippingUtil::Clip(intersectedPlanes, data, dest);
    return data->Intersection != qvIntersectionType::None;
}

qvIntersectionType qvTriangleClippingRegion::TestIntersection(const Bounds& bounds,
                                                              std::vector<Plane>& intersectedPlanes) const {
    for (const Plane& plane : m_planes) {
        float distance = plane.DistanceTo(bounds.center);
        // Half the box's width along the normal: extents (2, 1, 0) and normal (0.6, 0.8, 0) give
        // 2. A distance of 1 is then cut, 3 is inside and -3 is outside.
        float reach = bounds.extents.x * std::abs(plane.normal.x) + bounds.extents.y * std::abs(plane.normal.y) +
                      bounds.extents.z * std::abs(plane.normal.z);
        if (std::abs(distance) <= reach)
            intersectedPlanes.push_back(plane);
        else if (distance < 0)
            return qvIntersectionType::None;
    }
    return intersectedPlanes.empty() ? qvIntersectionType::Inside : qvIntersectionType::Intersecting;
}
