/*
 * Answers rays, nearest-point searches and sphere queries for boxes, spheres and chains of walls.
 * Each shape works out its own hits, while the functions in Colliders go through a list that
 * colliders join when enabled and leave when disabled. A separate table notes which layers pass
 * each other by; rays and searches here go by the mask of their caller instead.
 */
#include "engine/physics/Collider.h"

#include <ranges>

#include "engine/scene/Transform.h"

CLASS(Collider, Component);
CLASS(BoxCollider, Collider, center, size);
CLASS(SphereCollider, Collider, center, radius);
CLASS(EdgeCollider, Collider, points);

namespace {
std::vector<Collider*> s_all;
// A bit for each layer that a layer passes by.
std::array<uint32_t, 32> s_ignored;

// Shifts the mask down by the layer's number and keeps the lowest bit: a mask of 4 takes layer 2
// alone.
bool IsOnLayers(const Collider& collider, int layerMask) { return layerMask >> collider.gameObject()->Layer() & 1; }
}  // namespace

void Collider::WhenEnabled() { s_all.push_back(this); }
void Collider::WhenDisabled() { std::erase(s_all, this); }

// Cuts the ray down to the stretch between each pair of opposite faces; what is left after three
// axes lies in the box. With size 2 around the origin, a ray from x = -5 along +x gets enter = 4
// and, if it is long enough, leave = 6.
bool BoxCollider::Raycast(const Ray& ray, float maxDistance, RayHit* hit) const {
    // Distances along the ray are the same in the box's own space.
    Matrix4 toBox = transform()->WorldToLocal();
    Vector3 origin = toBox.MultiplyPoint(ray.origin) - center, direction = toBox.MultiplyVector(ray.direction);
    const float from[] = {origin.x, origin.y, origin.z}, along[] = {direction.x, direction.y, direction.z};
    const float half[] = {size.x / 2, size.y / 2, size.z / 2};
    // From -1, enter stays below 0 for a ray that begins inside, and the test after the loop turns
    // it down.
    float enter = -1, leave = maxDistance;
    int side = 0;
    for (int axis = 0; axis < 3; ++axis) {
        float reach = std::abs(half[axis]);
        if (along[axis] == 0) {
            // Parallel to these two faces, the ray lies between them on its whole length or
            // nowhere, and there is nothing to divide by.
            if (std::abs(from[axis]) > reach) return false;
            continue;
        }
        float sign = along[axis] > 0 ? 1.0f : -1.0f;
        float near = (-sign * reach - from[axis]) / along[axis];
        if (near > enter) enter = near, side = axis;
        leave = std::min(leave, (sign * reach - from[axis]) / along[axis]);
    }
    if (enter < 0 || enter > leave) return false;
    if (!hit) return true;
    // The face that was entered last gives the normal, turned against the ray.
    Vector3 axes[] = {transform()->Right(), transform()->Up(), transform()->Forward()};
    *hit = {const_cast<BoxCollider*>(this), ray.PointAt(enter), axes[side] * (along[side] > 0 ? -1.0f : 1.0f), enter};
    return true;
}

Vector3 BoxCollider::ClosestPoint(Vector3 point) const {
    // A negative size would swap the two limits below, so each axis takes its absolute half.
    Vector3 half = Vector3::Max(size, size * -1) * 0.5f;
    Vector3 local = transform()->InverseTransformPoint(point) - center;
    return transform()->TransformPoint(center + Vector3::Min(Vector3::Max(local, half * -1), half));
}

Bounds BoxCollider::GetBounds() const {
    Bounds bounds(transform()->TransformPoint(center), {});
    for (float x : {-0.5f, 0.5f})
        for (float y : {-0.5f, 0.5f})
            for (float z : {-0.5f, 0.5f})
                bounds.Encapsulate(transform()->TransformPoint(center + Vector3::Scale(size, {x, y, z})));
    return bounds;
}

Vector3 SphereCollider::WorldCenter() const { return transform()->TransformPoint(center); }

float SphereCollider::WorldRadius() const {
    Vector3 scale = transform()->WorldScale();
    // Uneven scale doesn't make an ellipsoid; the largest axis counts. A radius of 0.5 under the
    // scale (1, -3, 2) becomes 1.5.
    return std::abs(radius) * std::max({std::abs(scale.x), std::abs(scale.y), std::abs(scale.z)});
}

bool SphereCollider::Raycast(const Ray& ray, float maxDistance, RayHit* hit) const {
    Vector3 toCenter = WorldCenter() - ray.origin;
    float reach = WorldRadius(), along = Vector3::Dot(toCenter, ray.direction);
    // By Pythagoras, the square of half the chord that the ray cuts; negative when its line
    // misses. This holds for a direction of length 1.
    float inside = reach * reach - (toCenter.SqrMagnitude() - along * along);
    if (inside < 0) return false;
    float distance = along - std::sqrt(inside);
    if (distance < 0 || distance > maxDistance) return false;
    if (!hit) return true;
    Vector3 point = ray.PointAt(distance);
    *hit = {const_cast<SphereCollider*>(this), point, (point - WorldCenter()).Normalized(), distance};
    return true;
}

Vector3 SphereCollider::ClosestPoint(Vector3 point) const {
    return WorldCenter() + Vector3::ClampMagnitude(point - WorldCenter(), WorldRadius());
}

Bounds SphereCollider::GetBounds() const { return {WorldCenter(), Vector3::One() * (2 * WorldRadius())}; }

bool EdgeCollider::Raycast(const Ray& ray, float maxDistance, RayHit* hit) const {
    const Matrix4& toWorld = transform()->LocalToWorld();
    Vector2 along = ray.direction, before;
    float sideBefore = 0, nearest = maxDistance;
    std::optional<Vector2> wall;
    for (size_t i = 0; i < points.size(); ++i) {
        Vector2 point = toWorld.MultiplyPoint(points[i]) - ray.origin;
        float side = along.x * point.y - along.y * point.x;  // of the ray, on which the point lies
        // Neighbours on different sides of the ray's line have a crossing between them. For along
        // = (1, 0), the points (3, -1) and (3, 3) have the sides -1 and 3, so the share is 0.25
        // and the crossing (3, 0), at distance 3. A ray straight along z has only sides of 0 and
        // never gets to the divisions.
        if (i > 0 && (side < 0) != (sideBefore < 0)) {
            Vector2 crossing = Vector2::Lerp(before, point, sideBefore / (sideBefore - side));
            float distance = Vector2::Dot(crossing, along) / along.SqrMagnitude();
            if (distance >= 0 && distance <= nearest) nearest = distance, wall = point - before;
        }
        before = point;
        sideBefore = side;
    }
    if (!wall || !hit) return wall.has_value();
    Vector2 normal = Vector2(-wall->y, wall->x).Normalized();
    // A wall can be hit from both sides, so its normal is turned to face the ray.
    if (Vector2::Dot(normal, along) > 0) normal = -normal;
    *hit = {const_cast<EdgeCollider*>(this), ray.PointAt(nearest), normal, nearest};
    return true;
}

Vector3 EdgeCollider::ClosestPoint(Vector3 point) const {
    const Matrix4& toWorld = transform()->LocalToWorld();
    // Stays the answer when there are fewer than two points, and so no wall.
    Vector2 closest = transform()->Position();
    float nearest = std::numeric_limits<float>::infinity();
    for (size_t i = 1; i < points.size(); ++i) {
        Vector2 start = toWorld.MultiplyPoint(points[i - 1]), wall = toWorld.MultiplyPoint(points[i]) - start;
        float length = wall.SqrMagnitude();
        // 0 is the wall's start and 1 its end; two equal points would otherwise divide by zero.
        float share = length > 0 ? std::clamp(Vector2::Dot(point - start, wall) / length, 0.0f, 1.0f) : 0;
        Vector2 candidate = start + wall * share;
        float distance = Vector2::Distance(candidate, point);
        if (distance < nearest) nearest = distance, closest = candidate;
    }
    return {closest.x, closest.y, point.z};
}

Bounds EdgeCollider::GetBounds() const {
    Bounds bounds(transform()->TransformPoint(points.empty() ? Vector2() : points[0]), {});
    for (Vector2 point : points) bounds.Encapsulate(transform()->TransformPoint(point));
    return bounds;
}

// Each hit shortens the ray for the colliders after it, so the last one that answers is the
// nearest. The caller's hit stays as it was when nothing is found.
static bool FindNearest(const Ray& ray, float maxDistance, RayHit* hit, auto&& colliders) {
    RayHit nearest;
    for (const Collider* collider : colliders)
        if (collider->Raycast(ray, maxDistance, &nearest)) maxDistance = nearest.distance;
    if (hit && nearest.collider) *hit = nearest;
    return nearest.collider != nullptr;
}

bool Colliders::Raycast(const Ray& ray, float maxDistance, RayHit* hit, int layerMask) {
    auto isMeant = [=](const Collider* collider) { return IsOnLayers(*collider, layerMask); };
    return FindNearest(ray, maxDistance, hit, s_all | std::views::filter(isMeant));
}

bool Colliders::Raycast(const Ray& ray, float maxDistance, RayHit* hit, std::span<Collider* const> among) {
    return FindNearest(ray, maxDistance, hit, among);
}

std::vector<Collider*> Colliders::InSphere(Vector3 center, float radius, int layerMask) {
    std::vector<Collider*> found;
    for (Collider* collider : s_all)
        if (IsOnLayers(*collider, layerMask) && Vector3::Distance(collider->ClosestPoint(center), center) <= radius)
            found.push_back(collider);
    return found;
}

uint32_t Colliders::CollisionMask(int layer) { return ~s_ignored[layer]; }

// Written for both layers, so that their masks agree. Both must be from 0 to 31, the size of the
// table and of its masks.
void Colliders::SetMeeting(int layer, int otherLayer, bool mayMeet) {
    auto set = [&](int a, int b) {
        uint32_t bit = 1u << b;
        s_ignored[a] = mayMeet ? s_ignored[a] & ~bit : s_ignored[a] | bit;
    };
    set(layer, otherLayer);
    set(otherLayer, layer);
}
