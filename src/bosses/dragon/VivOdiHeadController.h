#pragma once
#include "core/OrvikBehaviour.h"

class VivOdiNeckPieceController;

// The dragon's head follows its target from side to side, and bobs. An attack may send it to an exact place.
class VivOdiHeadController : public OrvikBehaviour {
public:
    std::vector<Ref<VivOdiNeckPieceController>> neckPieces;
    // In seconds, and in units a second; the second pair is for the way to an exact place.
    float moveTime = 1;
    float maxSpeed = 3;
    float overrideMoveTime = 0.5f;
    float overrideMaxSpeed = 9;

    std::optional<float> TargetX;
    std::optional<Vector2> OverrideDesiredPosition;

    bool ReachedOverridePosition() const;
    // The body's, once a frame; the neck follows.
    void UpdateHead();
    // For the animations that move it.
    void TriggerAnimationEvent(const std::string& eventInfo);

    void WhenStarted() override { StartRoutine(Begin()); }

private:
    Routine Begin();
    Vector2 DesiredPosition() const;

    bool m_initialized = false;
    Vector2 m_startingHeadPosition;
    Vector2 m_currentVelocity;
};
