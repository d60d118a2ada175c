/*
 * Declares a wandering behavior whose state between updates is two countdowns, in seconds of the
 * actor's local time, and a target cell.
 */
#pragma once
#include "ai/OverrideBehaviorBase.h"
#include "core/IntVector2.h"

// Wanders about without aim, in place of all else.
class DazedBehavior : public OverrideBehaviorBase {
public:
    float PointReachedPauseTime = 0.5f;
    float PathInterval = 0.5f;

    bool OverrideOtherBehaviors() override { return true; }
    BehaviorResult Update() override;

private:
    void ChooseTarget();
    bool IsPlaceGood(IntVector2 cell) const;

    float m_repathTimer = 0;
    float m_pauseTimer = 0;
    // Empty during the pause after an arrival, or when no cell fitted.
    std::optional<IntVector2> m_targetPos;
};
