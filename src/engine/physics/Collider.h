#pragma once
#include "engine/math/Bounds.h"
#include "engine/math/Ray.h"
#include "engine/scene/Component.h"

class Collider;

struct RayHit {
    Collider* collider = nullptr;
    Vector3 point;
    Vector3 normal;
    float distance = 0;
};

// A shape that rays and searches find; it stops nothing. Bodies that move and collide are the game's own.
class Collider : public Component {
public:
    // Works on a disabled one too. A ray that begins inside doesn't hit.
    virtual bool Raycast(const Ray& ray, float maxDistance, RayHit* hit = nullptr) const = 0;
    // The point itself when it is inside.
    virtual Vector3 ClosestPoint(Vector3 point) const = 0;
    // In the world.
    virtual Bounds GetBounds() const = 0;

    void WhenEnabled() override;
    void WhenDisabled() override;
};

class BoxCollider final : public Collider {
public:
    Vector3 center;
    Vector3 size = Vector3::One();

    bool Raycast(const Ray& ray, float maxDistance, RayHit* hit = nullptr) const override;
    Vector3 ClosestPoint(Vector3 point) const override;
    Bounds GetBounds() const override;
};

class SphereCollider final : public Collider {
public:
    Vector3 center;
    float radius = 0.5f;

    bool Raycast(const Ray& ray, float maxDistance, RayHit* hit = nullptr) const override;
    Vector3 ClosestPoint(Vector3 point) const override;
    Bounds GetBounds() const override;

private:
    Vector3 WorldCenter() const;
    float WorldRadius() const;
};

// Walls along a line from point to point. They stand on the world's floor, x and y, at every depth and have two sides.
class EdgeCollider final : public Collider {
public:
    std::vector<Vector2> points;

    bool Raycast(const Ray& ray, float maxDistance, RayHit* hit = nullptr) const override;
    Vector3 ClosestPoint(Vector3 point) const override;
    Bounds GetBounds() const override;
};

// All colliders that are switched on, by the layers of their objects.
namespace Colliders {
constexpr int kAllLayers = -1;

// The nearest one on the way.
bool Raycast(const Ray& ray, float maxDistance, RayHit* hit = nullptr, int layerMask = kAllLayers);
// Of these only: who sends many rays from one place first asks for all in the sphere that they reach.
bool Raycast(const Ray& ray, float maxDistance, RayHit* hit, std::span<Collider* const> among);
// All that reach into the sphere.
std::vector<Collider*> InSphere(Vector3 center, float radius, int layerMask = kAllLayers);

// The layers that may meet this one, a bit for each; at first all of them.
uint32_t CollisionMask(int layer);
void SetMeeting(int layer, int otherLayer, bool mayMeet);
}  // namespace Colliders
