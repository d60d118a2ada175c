/*
 * Registers the behaviour under OrvikBehaviour, with no fields in its CLASS line.
 */
#include "world/PersistentVFXBehaviour.h"

CLASS(PersistentVFXBehaviour, OrvikBehaviour);

void PersistentVFXBehaviour::BecomeDebris(Vector3 startingForce, float startingHeight,
                                          const std::vector<const ClassInfo*>& keepComponents) {
    NotBuiltYet();
}
