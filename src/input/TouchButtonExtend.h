#pragma once
#include "engine/input/TouchButtonControl.h"

// A touch button that can be swiped as well.
class TouchButtonExtend : public TouchButtonControl {
public:
    float canRollDistance = 100;  // of a swipe that rolls, in pixels

    // Of a touch that ends in this frame, in pixels; none in all others.
    std::pair<Vector2, Vector2> GetTouchStartEndPos() const { return {m_touchStartPos, m_touchEndPos}; }
    Vector2 GetTouchReleaseVector() const;
    // To which side it went: -1 is left, and 0 a tap.
    int SwipeDirection() const;
    bool GetTouchReleaseCanRoll() const { return GetTouchReleaseVector().Magnitude() >= canRollDistance; }

    void TouchBegan(const Touch& touch) override;
    void TouchEnded(const Touch& touch) override;

private:
    Vector2 m_touchStartPos, m_touchEndPos;
    int m_endFrame = -1;
};
