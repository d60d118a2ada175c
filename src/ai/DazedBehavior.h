#pragma once
#include "ai/OverrideBehaviorBase.h"
#include "core/IntVector2.h"

// Wanders about without aim, in place of all else.
class DazedBehavior : public OverrideBehaviorBase {
public:
    float PointReachedPauseTime = 0.5f;
    float PathInterval = 0.5f;

    void Upkeep() override;
    bool OverrideOtherBehaviors() override { return true; }
    BehaviorResult Update() override;
};
