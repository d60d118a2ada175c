#pragma once
#include "run/ClusteredTimeInvariantBehaviour.h"

// The lower, the more important.
ENUM(EphemeralObjectEphemeralPriority, Critical = 0, Important = 1, Middling = 2, Minor = 3, Ephemeral = 4);

// The clutter of the world: debris, corpses, decals. The spawn manager counts it and lets the least important fade out
// when there is too much.
class EphemeralObject : public ClusteredTimeInvariantBehaviour {
public:
    using EphemeralPriority = EphemeralObjectEphemeralPriority;

    // Critical ones never fade out. All others become Minor when they are counted.
    EphemeralPriority Priority = EphemeralPriority::Middling;

    // Fades out within a second; at once when forced to, or when inactive.
    void TriggerDestruction(bool forceImmediate = false);

    // Overriding methods call these.
    void WhenStarted() override;
    void WhenDestroyed() override;
    void OnSpawned() override;
    void OnDespawned() override;

protected:
    static constexpr float c_destroyTime = 1;

    bool m_isRegistered = false;

private:
    Routine FadeOut();
};
