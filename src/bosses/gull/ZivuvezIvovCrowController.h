#pragma once
#include "core/OrvikBehaviour.h"

// Flies where it is sent.
class ZivuvezIvovCrowController : public OrvikBehaviour {
public:
    bool useFacePoint = false;  // looks there, not ahead
    Vector2 facePoint;
    bool destroyOnArrival = false;

    Vector2 CurrentTargetPosition;
    float CurrentTargetHeight = 0;

    void WhenStarted() override;
    void EachFrame() override;

private:
    bool IsOverWall() const;

    Vector2 m_currentPosition;  // on the ground
    float m_speed = 0;          // that it reaches
    float m_currentSpeed = 0;
};
