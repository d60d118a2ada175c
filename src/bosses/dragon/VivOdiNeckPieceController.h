#pragma once
#include "core/OrvikBehaviour.h"
#include "engine/math/AnimationCurve.h"

// A piece of the dragon's neck, which bobs and leans after the head.
class VivOdiNeckPieceController : public OrvikBehaviour {
public:
    std::string leftSprite;
    std::string forwardSprite;
    std::string rightSprite;
    float flipThreshold = 0;  // how far the head must be to one side for that side's sprite
    AnimationCurve xCurve;    // from the head's offset to its own
    AnimationCurve yCurve;
    // In seconds: how long it stays up or down, and when it begins.
    float idleTime = 0;
    float idleOffset = 0;

    void UpdateHeadDelta(Vector2 headDelta);

    void WhenStarted() override { StartRoutine(Begin()); }
    void EachFrame() override;

private:
    Routine Begin();

    bool m_initialized = false;
    Vector2 m_startingPos;
    bool m_isIdleUp = false;
    float m_idleTimer = 0;
};
