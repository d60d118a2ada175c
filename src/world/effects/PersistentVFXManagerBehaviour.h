#pragma once
#include "core/OrvikBehaviour.h"

// What effects stick to: doors, tables, pots. They fly off or go when it breaks or moves.
class PersistentVFXManagerBehaviour : public OrvikBehaviour {
public:
    void AttachPersistentVFX(GameObject* vfx);
    void AttachDestructibleVFX(GameObject* vfx);

    // Throws the persistent ones off.
    void TriggerPersistentVFXClear();
    void TriggerPersistentVFXClear(Vector3 startingForce, float forceVarianceAngle, float forceVarianceMagnitude,
                                   float startingHeightMin, float startingHeightMax);
    // Ends the destructible ones, and those that come later too unless it is temporary.
    void TriggerDestructibleVFXClear();
    void TriggerTemporaryDestructibleVFXClear();

protected:
    std::vector<Ref<GameObject>> attachedPersistentVFX;
    std::vector<Ref<GameObject>> attachedDestructibleVFX;
    bool m_pvmbDestroyed = false;  // no more destructible ones
    bool m_hasHadDestructibleVFX = false;
};
