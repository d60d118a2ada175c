#pragma once
#include "engine/input/TouchButtonControl.h"

// A touch button that can be swiped as well.
class TouchButtonExtend : public TouchButtonControl {
public:
    float canRollDistance = 100;  // of a swipe that rolls, in pixels

    // Of the last touch, in pixels.
    std::pair<Vector2, Vector2> GetTouchStartEndPos() const { return {m_touchStartPos, m_touchEndPos}; }
    Vector2 GetTouchReleaseVector() const { return m_touchEndPos - m_touchStartPos; }
    bool GetTouchReleaseCanRoll() const { return GetTouchReleaseVector().Magnitude() >= canRollDistance; }

    void TouchBegan(const Touch& touch) override;
    void TouchEnded(const Touch& touch) override;

private:
    Vector2 m_touchStartPos, m_touchEndPos;
};
