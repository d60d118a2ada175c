#pragma once
#include "engine/Core.h"

class spkBaseSprite;

// Effects that come loose from what they sit on.
struct PersistentVFXBehaviour {
    // Only what shows it remains of the sprite's object, and the components of the kinds to keep.
    static void BecomeDebris(const spkBaseSprite* effect, Vector3 startingForce, float startingHeight,
                             const std::vector<const ClassInfo*>& keepComponents = {});
};
