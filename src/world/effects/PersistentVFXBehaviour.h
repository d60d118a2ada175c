#pragma once
#include "core/OrvikBehaviour.h"

// An effect that can come loose from what it sits on.
class PersistentVFXBehaviour : public OrvikBehaviour {
public:
    // Only what shows it remains of the object, and the components of the kinds to keep.
    void BecomeDebris(Vector3 startingForce, float startingHeight,
                      const std::vector<const ClassInfo*>& keepComponents = {});
};
