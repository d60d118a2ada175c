/*
 * Turns a sprite's object into debris and throws it. It first strips the components that neither
 * show nor move it, then takes the DebrisObject that is there or adds one.
 */
#include "world/effects/PersistentVFXBehaviour.h"

#include "core/GameObjectExtensions.h"
#include "engine/gfx/Renderer.h"
#include "render/SpriteAnimatorHelpers.h"
#include "render/spkBaseSprite.h"
#include "render/spkSpriteAnimator.h"
#include "world/debris/DebrisObject.h"

static bool ShowsDebris(const Component* component) {
    return Is<spkBaseSprite>(component) || Is<spkSpriteAnimator>(component) || Is<Renderer>(component) ||
           Is<DebrisObject>(component) || Is<SpriteAnimatorStopper>(component) || Is<Transform>(component);
}

void PersistentVFXBehaviour::BecomeDebris(const spkBaseSprite* effect, Vector3 startingForce, float startingHeight,
                                          const std::vector<const ClassInfo*>& keepComponents) {
    // The kinds to keep are compared by exact class, so a component of a class derived from one in
    // the list is still destroyed.
    for (Component* component : effect->gameObject()->Components())
        if (component && !ShowsDebris(component) &&
            std::ranges::find(keepComponents, &component->GetClass()) == keepComponents.end())
            GameObject::Destroy(component);
    auto* debris = GetOrAddComponent<DebrisObject>(effect->gameObject());
    // Set before Trigger, so that the throw starts with these values even if the object had a
    // DebrisObject with others.
    debris->decayOnBounce = 0.5f;
    debris->angularVelocity = 45;
    debris->angularVelocityVariance = 20;
    debris->bounceCount = 1;
    debris->canRotate = true;
    debris->Trigger(startingForce, startingHeight);
}
