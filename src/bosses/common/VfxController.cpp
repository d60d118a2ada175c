/*
 * Keeps a list of named effect pools and finds, plays or stops them by searching OtherVfx. Names
 * may repeat: playing and stopping act on each match, while GetVfx stops at the first. Its
 * destruction also destroys what the pools have spawned.
 */
#include "bosses/common/VfxController.h"

#include "physics/SpeculativeRigidbody.h"

CLASS(VfxController, OrvikBehaviour, OtherVfx);

VFXPool* VfxController::GetVfx(const std::string& name) {
    auto found = std::ranges::find(OtherVfx, name, &AIAnimatorNamedVFXPool::name);
    // The pointer leads into OtherVfx, so it must not be kept across a change to that vector.
    return found == OtherVfx.end() ? nullptr : &found->vfxPool;
}

void VfxController::PlayVfx(const std::string& name, std::optional<Vector2> sourceNormal,
                            std::optional<Vector2> sourceVelocity) {
    for (AIAnimatorNamedVFXPool& effect : OtherVfx) {
        if (effect.name != name) continue;
        if (effect.anchorTransform)
            effect.vfxPool.SpawnAtLocalPosition({}, 0, effect.anchorTransform, sourceNormal, sourceVelocity, true);
        else
            effect.vfxPool.SpawnAtPosition(specRigidbody()->UnitCenter(), 0, transform(), sourceNormal, sourceVelocity,
                                           {}, true);
    }
}

void VfxController::StopVfx(const std::string& name) {
    for (AIAnimatorNamedVFXPool& effect : OtherVfx)
        if (effect.name == name) effect.vfxPool.DestroyAll();
}

void VfxController::WhenDestroyed() {
    OrvikBehaviour::WhenDestroyed();
    for (AIAnimatorNamedVFXPool& effect : OtherVfx) effect.vfxPool.DestroyAll();
}
