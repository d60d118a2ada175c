#pragma once
#include "engine/math/Vector.h"

// An upright box in space; the extents are half its size.
struct Bounds {
    Vector3 center, extents;

    constexpr Bounds() = default;
    constexpr Bounds(Vector3 center, Vector3 size) : center(center), extents(size * 0.5f) {}
    static constexpr Bounds FromMinMax(Vector3 min, Vector3 max) { return {(min + max) * 0.5f, max - min}; }

    constexpr Vector3 Min() const { return center - extents; }
    constexpr Vector3 Max() const { return center + extents; }
    constexpr Vector3 Size() const { return extents * 2; }

    // Grows the box until it holds the point or the other box.
    void Encapsulate(Vector3 point) { *this = FromMinMax(Vector3::Min(Min(), point), Vector3::Max(Max(), point)); }
    void Encapsulate(const Bounds& o) {
        *this = FromMinMax(Vector3::Min(Min(), o.Min()), Vector3::Max(Max(), o.Max()));
    }

    // The surface belongs to the box.
    constexpr bool Contains(Vector3 p) const {
        Vector3 min = Min(), max = Max();
        return p.x >= min.x && p.x <= max.x && p.y >= min.y && p.y <= max.y && p.z >= min.z && p.z <= max.z;
    }
    constexpr bool Intersects(const Bounds& o) const {
        Vector3 min = Min(), max = Max(), otherMin = o.Min(), otherMax = o.Max();
        return min.x <= otherMax.x && max.x >= otherMin.x && min.y <= otherMax.y && max.y >= otherMin.y &&
               min.z <= otherMax.z && max.z >= otherMin.z;
    }
    constexpr bool operator==(const Bounds&) const = default;
};
