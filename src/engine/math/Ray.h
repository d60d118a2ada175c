/*
 * Pairs a start with a direction, normalized when given, so that PointAt takes a true distance.
 */
#pragma once
#include "engine/math/Vector.h"

// A half-line; its direction has length 1.
struct Ray {
    Vector3 origin, direction = Vector3::Forward();

    constexpr Ray() = default;
    Ray(Vector3 origin, Vector3 direction) : origin(origin), direction(direction.Normalized()) {}
    constexpr Vector3 PointAt(float distance) const { return origin + direction * distance; }
};
