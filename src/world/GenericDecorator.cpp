/*
 * Fills a rectangular surface with objects drawn from a table, row by row, and ties them to what
 * they stand on. Decorate finds a spot and an object that fits it, and PostProcessObject attaches,
 * settles and registers the result. Bodies switched off there are remembered in m_srbs until the
 * trigger object fires and EnableRigidbodies turns them on again.
 */
#include "world/GenericDecorator.h"

#include "items/loot/GenericLootTable.h"
#include "physics/SpeculativeRigidbody.h"
#include "render/spkSprite.h"
#include "world/breakables/DecoratedSurface.h"
#include "world/breakables/MinorBreakableGroupManager.h"
#include "world/breakables/SurfaceDecorator.h"
#include "world/debris/DebrisObject.h"

CLASS(GenericDecorator, OrvikBehaviour, tableTable, localPixelSurfaceOrigin, localPixelSurfaceDimensions,
      heightOffGround, disableRigidbodies, rigidbodyTrigger, parentSprite, parentSurface);

void GenericDecorator::ConfigureOnPlacement(RoomHandler*) {
    Decorate();
    if (disableRigidbodies && rigidbodyTrigger)
        rigidbodyTrigger->OnTriggered.Add<&GenericDecorator::EnableRigidbodies>(this);
}

void GenericDecorator::Decorate() {
    DecoratedSurface surface(localPixelSurfaceOrigin, localPixelSurfaceDimensions);
    // This is settled before anything is placed, because PostProcessObject attaches sprites to it.
    if (!parentSprite) parentSprite = GetComponent<spkSprite>();
    if (!tableTable) return;
    // A row is as deep as its deepest object: depths of 0.5 and 0.75 move the next row on by 0.75.
    // The exchange also resets the depth for that row.
    for (float along = 0, depth = 0; along < surface.LongLength(); along += std::exchange(depth, 0)) {
        for (float across = 0; across < surface.ShortLength();) {
            // What is left from this spot to the far edges, turned into x and y by the surface.
            Vector2 space = surface.Make(surface.LongLength() - along, surface.ShortLength() - across);
            SurfaceObjectSize size;
            // The filter notes the size of each candidate it tries, so the last one tried has to
            // be the one returned for the size to match.
            GameObject* original =
                ChooseSurfaceObject(tableTable, [&](const SurfaceObjectSize& candidate, const GameObject*) {
                    size = candidate;
                    return candidate.dimensions.x <= space.x && candidate.dimensions.y <= space.y;
                });
            // Nothing fits or nothing was drawn, and that ends the whole decoration, not just this
            // row.
            if (!original) return;
            // Subtracting the object's own origin puts its corner on the spot, wherever its pivot
            // lies.
            Vector2 offset = surface.Origin() + surface.Make(along, across) - size.localOrigin;
            PostProcessObject(
                GameObject::Instantiate(original, transform()->Position() + Vector3(offset.x, offset.y, -0.5f)));
            depth = std::max(depth, surface.Along(size.dimensions));
            across += surface.Across(size.dimensions);
        }
        // A row that added no depth would leave the outer loop at the same place forever.
        if (depth <= 0) return;
    }
}

void GenericDecorator::PostProcessObject(GameObject* placed) {
    auto* group = placed->GetComponent<MinorBreakableGroupManager>();
    if (group) group->Initialize();
    // A group is handled piece by piece through all its transforms, a single object just by its
    // own.
    std::vector<Transform*> parts =
        group ? placed->GetComponentsInChildren<Transform>() : std::vector{placed->transform()};
    for (Transform* part : parts) {
        auto* sprite = part->GetComponent<spkBaseSprite>();
        // A sprite that already hangs on another keeps that parent. With the default height the
        // others are attached at 0.2.
        if (sprite && !sprite->attachParent) AttachToSurface(sprite, parentSprite, heightOffGround + 0.1f);
        SettleOnSurface(part->gameObject());
    }
    // Without a trigger nothing would switch the bodies on again, so they stay enabled.
    if (disableRigidbodies && rigidbodyTrigger) {
        auto bodies = group ? placed->GetComponentsInChildren<SpeculativeRigidbody>(true)
                            : placed->GetComponents<SpeculativeRigidbody>();
        for (SpeculativeRigidbody* body : bodies) {
            m_srbs.emplace_back(body);
            body->SetEnabled(false);
        }
    }
    if (parentSurface) parentSurface->RegisterAdditionalObject(placed);
    (parentSurface ? parentSurface->sprite() : parentSprite.Get())->UpdateZDepth();
}

void GenericDecorator::EnableRigidbodies() {
    // An object may have been destroyed before the trigger fires, so each ref is checked.
    for (SpeculativeRigidbody* body : m_srbs)
        if (body) body->SetEnabled(true);
}
