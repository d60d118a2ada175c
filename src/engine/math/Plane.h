#pragma once
#include <optional>

#include "engine/math/Ray.h"

// All points p with dot(normal, p) + distance = 0; the normal has length 1.
struct Plane {
    Vector3 normal = Vector3::Forward();
    float distance = 0;

    constexpr Plane() = default;
    Plane(Vector3 normal, Vector3 point) : normal(normal.Normalized()), distance(-Vector3::Dot(this->normal, point)) {}

    // Positive on the side to which the normal points.
    constexpr float DistanceTo(Vector3 point) const { return Vector3::Dot(normal, point) + distance; }
    // How far along the ray the plane is met; nothing when it runs beside the plane or away from it.
    constexpr std::optional<float> Meet(const Ray& ray) const {
        float approach = -Vector3::Dot(normal, ray.direction);
        float along = approach != 0 ? DistanceTo(ray.origin) / approach : -1;
        return along >= 0 ? std::optional(along) : std::nullopt;
    }
};
