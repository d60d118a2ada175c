/*
 * Gives persistent and destructible effects separate calls to attach and to clear them. The
 * persistent clear has two forms: a plain one, and one that takes a starting force with variances
 * for its angle and magnitude and a range of starting heights.
 */
#include "world/PersistentVFXManagerBehaviour.h"

CLASS(PersistentVFXManagerBehaviour, OrvikBehaviour);

void PersistentVFXManagerBehaviour::AttachPersistentVFX(GameObject* vfx) { NotBuiltYet(); }
void PersistentVFXManagerBehaviour::AttachDestructibleVFX(GameObject* vfx) { NotBuiltYet(); }
void PersistentVFXManagerBehaviour::TriggerPersistentVFXClear() { NotBuiltYet(); }
void PersistentVFXManagerBehaviour::TriggerPersistentVFXClear(Vector3 startingForce, float forceVarianceAngle,
                                                              float forceVarianceMagnitude, float startingHeightMin,
                                                              float startingHeightMax) {
    NotBuiltYet();
}
void PersistentVFXManagerBehaviour::TriggerDestructibleVFXClear() { NotBuiltYet(); }
void PersistentVFXManagerBehaviour::TriggerTemporaryDestructibleVFXClear() { NotBuiltYet(); }
