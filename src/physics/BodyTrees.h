#pragma once
#include "engine/math/Random.h"
#include "physics/DynamicTree.h"
#include "physics/SpeculativeRigidbody.h"
#include "physics/TakenPlaces.h"

// Where the bodies of a world are. Simple projectiles have a tree of their own, since few questions are about them.
class BodyTrees {
public:
    using TreeBounds = OrvikDynamicTree::TreeBounds;

    // Gives the id by which the body is known here.
    int Add(SpeculativeRigidbody& body) {
        PixelBox box = body.Box();
        int id = TreeOf(body).CreateProxy(BoundsOf(box), &body);
        if (body.IsSimpleProjectile()) return id;
        if (m_taken.size() <= static_cast<size_t>(id)) m_taken.resize(id + 1);
        m_takenPlaces.Add(m_taken[id] = box);
        return id;
    }
    // This and the next do nothing for an id that the body has from the world of another level.
    void Remove(int id, const SpeculativeRigidbody& body) {
        DynamicTree& tree = TreeOf(body);
        if (tree.GetSpeculativeRigidbody(id) != &body) return;
        tree.DestroyProxy(id);
        if (&tree == &m_bodies) m_takenPlaces.Remove(m_taken[id]);
    }
    // After the body has moved.
    void Follow(int id, const SpeculativeRigidbody& body, const PixelBox& box) {
        DynamicTree& tree = TreeOf(body);
        if (tree.GetSpeculativeRigidbody(id) != &body) return;
        if (&tree == &m_bodies && !Contains(m_taken[id], box)) Take(id, box);
        if (!tree.MoveWithinFatAABB(id, BoundsOf(box)))
            tree.MoveProxy(id, BoundsOf(box), body.Velocity * Random::Range(0.8f, 1.2f));
    }

    // Calls back for the bodies near a box until that answers false.
    template <class Callback>
    void Query(const TreeBounds& bounds, bool includeProjectiles, Callback&& callback) const {
        bool goesOn = true;
        auto call = [&](SpeculativeRigidbody* body) { return goesOn = callback(body); };
        m_bodies.Query(bounds, call);
        if (includeProjectiles && goesOn) m_projectiles.Query(bounds, call);
    }
    // The same for all those who are in the way of one of them.
    template <class Callback>
    void QueryWay(const SpeculativeRigidbody& body, const PixelBox& way, bool includeProjectiles,
                  Callback&& callback) const {
        auto isOnWay = [&](const SpeculativeRigidbody* other) { return other != &body && IsOn(*other, way); };
        if (!m_takenPlaces.IsFree(way)) m_bodies.Query(BoundsAround(way), isOnWay, callback);
        if (includeProjectiles) m_projectiles.Query(BoundsAround(way), isOnWay, callback);
    }
    // Whether nobody but simple projectiles is there.
    bool IsFree(const PixelBox& pixels) const {
        return m_takenPlaces.IsFree(pixels) ||
               !m_bodies.HasAny(BoundsAround(pixels), [&](const auto* body) { return IsOn(*body, pixels); });
    }
    void RayCast(const OrvikDynamicTree::TreeRayCastInput& input, bool includeProjectiles,
                 const OrvikDynamicTree::DynamicTree::RayCastCallback& callback) const {
        m_bodies.RayCast(input, callback);
        if (includeProjectiles) m_projectiles.RayCast(input, callback);
    }

private:
    using DynamicTree = OrvikDynamicTree::DynamicTree;

    DynamicTree& TreeOf(const SpeculativeRigidbody& body) {
        return body.IsSimpleProjectile() ? m_projectiles : m_bodies;
    }
    // Also what is around it, since a body that moves will often do so again.
    void Take(int id, const PixelBox& box) {
        constexpr IntVector2 kRoom(4, 4);
        m_takenPlaces.Remove(m_taken[id]);
        m_takenPlaces.Add(m_taken[id] = {box.min - kRoom, box.max + kRoom});
    }
    static bool Contains(const PixelBox& outer, const PixelBox& inner) {
        return outer.Contains(inner.min) && outer.Contains(inner.max);
    }
    static bool IsOn(const SpeculativeRigidbody& body, const PixelBox& pixels) {
        return !body.PixelColliders.empty() && body.Box().Overlaps(pixels);
    }
    static TreeBounds BoundsOf(const PixelBox& box) {
        constexpr float kUnitsPerPixel = 1 / 16.0f;
        return {box.min.ToVector2() * kUnitsPerPixel, box.max.ToVector2() * kUnitsPerPixel};
    }
    static TreeBounds BoundsAround(const PixelBox& pixels) {
        return BoundsOf({pixels.min - IntVector2::One(), pixels.max + IntVector2::One()});
    }

    DynamicTree m_bodies, m_projectiles;
    TakenPlaces m_takenPlaces;      // by the former
    std::vector<PixelBox> m_taken;  // by each of them, by id
};
