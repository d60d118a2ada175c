/*
 * Keeps two lists of effects that stick to an object: persistent ones, which are thrown off as
 * debris, and destructible ones, which are destroyed. Attaching makes an effect a child of this
 * transform, and clearing touches only those that still are. Throwing off the persistent ones also
 * ends the destructible ones for good, if there have been any.
 */
#include "world/effects/PersistentVFXManagerBehaviour.h"

#include "engine/math/Random.h"
#include "render/spkBaseSprite.h"
#include "world/effects/PersistentVFXBehaviour.h"

CLASS(PersistentVFXManagerBehaviour, OrvikBehaviour);

void PersistentVFXManagerBehaviour::AttachPersistentVFX(GameObject* vfx) {
    attachedPersistentVFX.emplace_back(vfx);
    vfx->transform()->SetParent(transform());
}

void PersistentVFXManagerBehaviour::AttachDestructibleVFX(GameObject* vfx) {
    if (m_pvmbDestroyed) return vfx->Destroy();
    m_hasHadDestructibleVFX = true;
    attachedDestructibleVFX.emplace_back(vfx);
    vfx->transform()->SetParent(transform());
}

// Some have gone back to their pool meanwhile.
static bool IsAttached(const GameObject* vfx, const Transform* owner) {
    // An effect that now has another parent belongs to someone else, and a clear must not take it
    // away.
    return vfx && vfx->transform()->Parent() == owner;
}

void PersistentVFXManagerBehaviour::TriggerPersistentVFXClear() {
    // The force points in any direction around z, with a length from 0.5 to 1.5.
    TriggerPersistentVFXClear(Vector3::Right(), 180, 0.5f, 0.3f, 0.7f);
}

void PersistentVFXManagerBehaviour::TriggerPersistentVFXClear(Vector3 startingForce, float forceVarianceAngle,
                                                              float forceVarianceMagnitude, float startingHeightMin,
                                                              float startingHeightMax) {
    // The list is emptied before the loop, so a second call doesn't throw the same effects again,
    // and one attached meanwhile doesn't disturb the loop.
    for (const Ref<GameObject>& vfx : std::exchange(attachedPersistentVFX, {})) {
        Vector3 force = Quaternion::AroundZ(Random::Range(-forceVarianceAngle, forceVarianceAngle)) * startingForce;
        force *= 1 + Random::Range(-forceVarianceMagnitude, forceVarianceMagnitude);
        float height = Random::Range(startingHeightMin, startingHeightMax);
        if (!IsAttached(vfx, transform())) continue;
        // Let go first, so that it no longer moves or ends with this object. An effect without a
        // sprite just stays where it is.
        vfx->transform()->SetParent(nullptr);
        if (const auto* effect = vfx->GetComponent<spkBaseSprite>())
            PersistentVFXBehaviour::BecomeDebris(effect, force, height);
    }
    // If there has been no destructible effect, m_pvmbDestroyed stays as it is and later ones can
    // still be attached.
    if (m_hasHadDestructibleVFX) TriggerDestructibleVFXClear();
}

void PersistentVFXManagerBehaviour::TriggerDestructibleVFXClear() {
    m_pvmbDestroyed = true;
    TriggerTemporaryDestructibleVFXClear();
}

void PersistentVFXManagerBehaviour::TriggerTemporaryDestructibleVFXClear() {
    for (GameObject* vfx : attachedDestructibleVFX)
        if (IsAttached(vfx, transform())) vfx->Destroy();
    attachedDestructibleVFX.clear();
}
