/*
 * Declares the head's movement data: one pair of limits for plain movement, one for overrides, and
 * an optional goal for each.
 */
#pragma once
#include "core/OrvikBehaviour.h"

class VivOdiNeckPieceController;

// The dragon's head follows its target from side to side.
class VivOdiHeadController : public OrvikBehaviour {
public:
    std::vector<Ref<VivOdiNeckPieceController>> neckPieces;
    float moveTime = 1;
    float maxSpeed = 3;
    // By default the override pair is quicker: half the move time (0.5 against 1) and three times
    // the top speed (9 against 3).
    float overrideMoveTime = 0.5f;
    float overrideMaxSpeed = 9;

    // Holds one axis only, while the override below holds both; each is empty until set.
    std::optional<float> TargetX;
    std::optional<Vector2> OverrideDesiredPosition;

    bool ReachedOverridePosition() const;
    void UpdateHead();
    void TriggerAnimationEvent(const std::string& eventInfo);
};
