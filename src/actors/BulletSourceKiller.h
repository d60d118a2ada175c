#pragma once
#include "core/OrvikBehaviour.h"

class BulletScriptSource;

// Removes an object that was only there to run a pattern, once that has ended.
class BulletSourceKiller : public OrvikBehaviour {
public:
    Ref<BulletScriptSource> OrvikSource;
    Ref<SpeculativeRigidbody> TrackRigidbody;  // which the object follows

    void WhenStarted() override;
    void EachFrame() override;
};
