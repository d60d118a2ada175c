/*
 * Spreads a break or a fall from one member of a group to the rest. Initialize fills two lists
 * from the children, and registering also sets the member's pointer back to the manager, so both
 * sides have to change together. InformBroken takes the broken member out and then, depending on
 * behavior, breaks or throws the others, while Destabilize sends off the whole group. Both empty
 * the list of breakables before they walk it, since a member that breaks may call back in.
 */
#include "world/breakables/MinorBreakableGroupManager.h"

#include "core/Vector2Extensions.h"
#include "engine/math/Random.h"
#include "physics/PhysicsEngine.h"
#include "render/spkSprite.h"
#include "world/breakables/MinorBreakable.h"
#include "world/debris/DebrisObject.h"

CLASS(MinorBreakableGroupManager, OrvikBehaviour, behavior, autodetectDimensions, overridePixelDimensions);

void MinorBreakableGroupManager::Initialize() {
    for (MinorBreakable* breakable : gameObject()->GetComponentsInChildren<MinorBreakable>(true))
        RegisterMinorBreakable(breakable);
    // Debris that belongs to a breakable is left out, because InformBroken and Destabilize reach
    // it through the breakable's debris(). In both lists it would be thrown twice.
    for (DebrisObject* debris : gameObject()->GetComponentsInChildren<DebrisObject>(true))
        if (!debris->minorBreakable()) RegisterDebris(debris);
}

void MinorBreakableGroupManager::RegisterMinorBreakable(MinorBreakable* breakable) {
    if (std::ranges::find(registeredBreakables, Ref(breakable)) == registeredBreakables.end())
        registeredBreakables.emplace_back(breakable);
    breakable->SetGroupManager(this);
}
void MinorBreakableGroupManager::RegisterDebris(DebrisObject* debris) {
    if (std::ranges::find(registeredDebris, Ref(debris)) == registeredDebris.end())
        registeredDebris.emplace_back(debris);
    debris->groupManager = this;
}
void MinorBreakableGroupManager::DeregisterMinorBreakable(MinorBreakable* breakable) {
    std::erase(registeredBreakables, breakable);
    breakable->SetGroupManager(nullptr);
}
void MinorBreakableGroupManager::DeregisterDebris(DebrisObject* debris) {
    std::erase(registeredDebris, debris);
    debris->groupManager = nullptr;
}

static Vector3 Turned(Vector3 force) {
    Vector2 along = Rotate(Vector2(force), Random::Range(-30.0f, 30.0f));
    return {along.x, along.y, force.z};
}

void MinorBreakableGroupManager::InformBroken(MinorBreakable* breakable, Vector2 breakForce, float breakHeight) {
    constexpr float kLift = 0.5f;
    // Comes before the check for NONE, so a broken member leaves the group whatever the behavior
    // is.
    DeregisterMinorBreakable(breakable);
    auto anywhere = [] { return Random::InsideUnitCircle().Normalized(); };
    if (behavior == MinorBreakableGroupBehavior::NONE) return;
    // Those that break tell of it too.
    for (MinorBreakable* other : std::exchange(registeredBreakables, {})) {
        if (!other) continue;
        if (behavior == MinorBreakableGroupBehavior::TRIGGERS_BREAK) {
            breakForce == Vector2() ? other->Break() : other->Break(breakForce);
        } else if (DebrisObject* debris = other->debris()) {
            // A zero force means that no direction is known, so each breakable's debris gets a
            // random one of its own.
            Vector3 force = breakForce == Vector2() ? Vector3(anywhere()) : Turned(breakForce);
            debris->Trigger({force.x, force.y, kLift}, breakHeight, 1);
        }
    }
    if (behavior != MinorBreakableGroupBehavior::TRIGGERS_DEBRIS) return;
    // Walks a copy, so the list may change while Trigger runs.
    for (DebrisObject* debris : std::vector(registeredDebris)) {
        if (!debris) continue;
        // The random direction is stored in breakForce, so all the loose debris after it flies the
        // same way.
        if (breakForce == Vector2()) breakForce = anywhere();
        debris->Trigger({breakForce.x, breakForce.y, kLift}, breakHeight, 1);
    }
}

static void Detach(spkBaseSprite* sprite) {
    if (!sprite || !sprite->attachParent) return;
    sprite->attachParent->DetachRenderer(sprite);
    sprite->attachParent = nullptr;
}

void MinorBreakableGroupManager::Destabilize(Vector3 force, float height) {
    for (MinorBreakable* breakable : std::exchange(registeredBreakables, {})) {
        if (!breakable) continue;
        Detach(breakable->sprite());
        Vector3 turned = Turned(force);
        if (DebrisObject* debris = breakable->debris())
            debris->Trigger(turned, height, 1);
        else
            breakable->Break(Vector2(turned));
    }
    for (DebrisObject* debris : std::exchange(registeredDebris, {})) {
        if (!debris || !debris->sprite()) continue;
        Detach(debris->sprite());
        debris->Trigger(Turned(force), height, 1);
    }
}

Vector2 MinorBreakableGroupManager::GetDimensions() const {
    if (!autodetectDimensions) return PhysicsEngine::PixelToUnit(overridePixelDimensions);
    // Starting end at the origin keeps the result from going negative. A group at (10, 5) with one
    // sprite at (11, 5.5) of size (0.5, 1) gives end (11.5, 6.5) and dimensions (1.5, 1.5).
    Vector2 origin = transform()->Position(), end = origin;
    for (const spkSprite* sprite : gameObject()->GetComponentsInChildren<spkSprite>(true))
        end = Vector2::Max(end, Vector2(sprite->transform()->Position()) + Vector2(sprite->GetBounds().Size()));
    return end - origin;
}
