/*
 * Finds the skull's two particle systems through its powder controller and switches their emission
 * on or off together.
 */
#include "bosses/skull/SkullPowder.h"

#include "actors/AIActor.h"
#include "core/OrvikUtility.h"
#include "engine/gfx/ParticleSystem.h"
#include "world/effects/PowderSkullParticleController.h"

SkullPowder SkullPowder::Of(const AIActor& skull) {
    const auto* powder = skull.gameObject()->GetComponentInChildren<PowderSkullParticleController>();
    // Without a controller both references stay null, and without a RotationChild only the trail
    // does; SetEmits passes over nulls.
    if (!powder) return {};
    return {powder->GetComponent<ParticleSystem>(),
            powder->RotationChild ? powder->RotationChild->gameObject()->GetComponentInChildren<ParticleSystem>()
                                  : nullptr};
}

void SkullPowder::SetEmits(bool value) const {
    for (ParticleSystem* system : {main.Get(), trail.Get()})
        if (system) OrvikUtility::EnableEmission(system, value);
}
