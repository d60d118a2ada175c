/*
 * Measures a surface and the things meant for it, draws a fitting thing from a loot table and
 * prepares it for lying there. ChooseSurfaceObject relies on SurfaceObjectSize::Of, whose zero
 * size marks a thing that can't be placed.
 */
#include "world/breakables/DecoratedSurface.h"

#include "core/IntVector2.h"
#include "items/loot/GenericLootTable.h"
#include "physics/PhysicsEngine.h"
#include "physics/PixelCollider.h"
#include "physics/SpeculativeRigidbody.h"
#include "render/spkSprite.h"
#include "world/breakables/MinorBreakable.h"
#include "world/breakables/MinorBreakableGroupManager.h"
#include "world/debris/DebrisObject.h"

// The longer side becomes the direction of the rows: 32 by 16 pixels runs along x, 16 by 32 along
// y. A square counts as wide.
DecoratedSurface::DecoratedSurface(IntVector2 pixelOrigin, IntVector2 pixelDimensions)
    : m_origin(PhysicsEngine::PixelToUnit(pixelOrigin)),
      m_size(PhysicsEngine::PixelToUnit(pixelDimensions)),
      m_isWide(pixelDimensions.x >= pixelDimensions.y) {}

SurfaceObjectSize SurfaceObjectSize::Of(const GameObject* thing) {
    // A group knows its own dimensions and is taken to begin at its position, so its offset is
    // zero.
    if (const auto* group = thing->GetComponent<MinorBreakableGroupManager>()) return {group->GetDimensions(), {}};
    const auto* sprite = thing->GetComponent<spkBaseSprite>();
    if (!sprite) return {};
    Bounds bounds = sprite->GetBounds();
    return {Vector2(bounds.Size()), Vector2(bounds.Min())};
}

GameObject* ChooseSurfaceObject(GenericLootTable* table,
                                const std::function<bool(const SurfaceObjectSize&, GameObject*)>& isTaken) {
    constexpr int kMostMisfits = 1000;
    std::vector<Ref<GameObject>> extant;
    for (int misfits = 0; misfits < kMostMisfits;) {
        GameObject* candidate = table->SelectByWeightWithoutDuplicates(extant);
        if (!candidate) return nullptr;
        // Noted before any test, so that a refused or sizeless thing isn't drawn again.
        extant.emplace_back(candidate);
        SurfaceObjectSize size = SurfaceObjectSize::Of(candidate);
        // Doesn't count as a misfit; only refusals by isTaken use up the 1000 tries.
        if (size.dimensions == Vector2()) continue;
        if (isTaken(size, candidate)) return candidate;
        ++misfits;
    }
    return nullptr;
}

void SettleOnSurface(GameObject* thing) {
    constexpr float kHeight = 0.75f, kBoost = 0.25f;
    // Both parts are optional, and a thing may have both.
    if (auto* breakable = thing->GetComponent<MinorBreakable>()) {
        breakable->heightOffGround = kHeight;
        breakable->isImpermeableToGameActors = true;
        if (breakable->specRigidbody())
            breakable->specRigidbody()->PrimaryPixelCollider()->CollisionLayer = CollisionLayer::BulletBreakable;
    }
    if (auto* debris = thing->GetComponent<DebrisObject>()) {
        debris->InitializeForCollisions();
        debris->additionalHeightBoost = kBoost;
    }
}

void AttachToSurface(spkBaseSprite* sprite, spkBaseSprite* surface, float heightOffGround) {
    sprite->HeightOffGround = heightOffGround;
    surface->AttachRenderer(sprite);
}
