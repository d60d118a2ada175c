#pragma once
#include "guikit/qvGestureBase.h"

// Two fingers that turn about each other.
class qvRotateGesture : public qvGestureBase {
public:
    Event<qvGestureEventHandler<qvRotateGesture>> RotateGestureStart, RotateGestureUpdate, RotateGestureEnd;

    float thresholdAngle = 10;  // degrees before it begins

    // Degrees, counter-clockwise, since it was told of last.
    float AngleDelta() const { return m_angleDelta; }

    void OnMultiTouch(qvControl* sender, qvTouchEventArgs* args);
    void OnMultiTouchEnd() { endGesture(); }

private:
    void BeginTurn(const std::vector<qvTouchInfo>& touches);
    void GoOn(const std::vector<qvTouchInfo>& touches);
    void endGesture();
    static float getAngleDelta(const std::vector<qvTouchInfo>& touches);
    static float deltaAngle(Vector2 start, Vector2 end);
    static bool isRotateMovement(const std::vector<qvTouchInfo>& touches);

    float m_angleDelta = 0;
    float m_accumulatedDelta = 0;
};
