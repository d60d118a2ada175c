/*
 * Cuts triangles along a set of planes and appends what remains to another buffer. Clip moves each
 * triangle into world space and sends it through the planes one by one, so each plane works on the
 * pieces the last one left. ClipToPlane sorts the corners by side, and Cut makes the new corners
 * where an edge crosses.
 */
#include "guikit/qvClippingUtil.h"

#include "engine/math/Mathf.h"
#include "engine/math/Plane.h"
#include "guikit/qvRenderData.h"

namespace {
struct Corner {
    Vector3 position;
    Vector2 uv;
    Color32 color;
};
using Triangle = std::array<Corner, 3>;

// Where the edge meets the plane.
Corner Cut(const Plane& plane, const Corner& from, const Corner& to) {
    Vector3 edge = to.position - from.position;
    float approach = Vector3::Dot(plane.normal, edge);
    // Distances of 2 at the start and -6 at the end give an approach of -8 and a part of 0.25. An
    // edge along the plane has an approach of 0 and must not be divided by.
    float part = approach != 0 ? Mathf::Clamp01(-plane.DistanceTo(from.position) / approach) : 0;
    // The difference is taken as an int, so it may be negative: from 200 to 100 at 0.25 gives 175.
    auto mix = [part](uint8_t a, uint8_t b) { return static_cast<uint8_t>(a + (b - a) * part); };
    return {from.position + edge * part,
            from.uv + (to.uv - from.uv) * part,
            {mix(from.color.r, to.color.r), mix(from.color.g, to.color.g), mix(from.color.b, to.color.b),
             mix(from.color.a, to.color.a)}};
}

void ClipToPlane(const Plane& plane, const Triangle& triangle, std::vector<Triangle>& kept) {
    int insideCount = 0, lastInside = 0, lastOutside = 0;
    for (int i = 0; i < 3; ++i) {
        // A corner exactly on the plane counts as outside, so a triangle lying in the plane is
        // dropped.
        bool isInside = plane.DistanceTo(triangle[i].position) > 0;
        insideCount += isInside;
        (isInside ? lastInside : lastOutside) = i;
    }
    if (insideCount == 0) return;
    if (insideCount == 3) {
        kept.push_back(triangle);
        return;
    }
    // The corner that is alone on its side; the others follow in their order.
    int alone = insideCount == 1 ? lastInside : lastOutside;
    // Counting on from the lone corner keeps the turning direction: if it is corner 2, b is 0 and
    // c is 1.
    const Corner &a = triangle[alone], &b = triangle[(alone + 1) % 3], &c = triangle[(alone + 2) % 3];
    Corner ab = Cut(plane, a, b), ac = Cut(plane, a, c);
    // One corner inside leaves a smaller triangle. Two leave a shape of four corners, which is
    // split along the line from b to ac.
    if (insideCount == 1) {
        kept.push_back({a, ab, ac});
    } else {
        kept.push_back({ab, b, ac});
        kept.push_back({ac, b, c});
    }
}
}  // namespace

void qvClippingUtil::Clip(std::span<const Plane> planes, const qvRenderData* source, qvRenderData* dest) {
    std::vector<Triangle> pieces, kept;
    // One or two indices left over at the end are ignored.
    for (size_t i = 0; i + 2 < source->Triangles.size(); i += 3) {
        Triangle whole;
        for (size_t corner = 0; corner < 3; ++corner) {
            int index = source->Triangles[i + corner];
            whole[corner] = {source->Transform.MultiplyPoint(source->Vertices[index]), source->UV[index],
                             source->Colors[index]};
        }
        pieces.assign(1, whole);
        for (const Plane& plane : planes) {
            // Both lists are reused for all planes, so the one to be filled must be emptied first.
            kept.clear();
            for (const Triangle& piece : pieces) ClipToPlane(plane, piece, kept);
            std::swap(pieces, kept);
        }
        for (const Triangle& piece : pieces) {
            for (const Corner& corner : piece) {
                // The index is taken before the corner is added, so it points to that corner.
                // Corners are not shared between pieces.
                dest->Triangles.push_back(static_cast<int>(dest->Vertices.size()));
                dest->Vertices.push_back(corner.position);
                dest->UV.push_back(corner.uv);
                dest->Colors.push_back(corner.color);
            }
        }
    }
}
