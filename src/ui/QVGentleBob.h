#pragma once
#include "engine/Core.h"

// Moves a control, or an object of the world, gently up and down.
class QVGentleBob : public Component {
public:
    int upPixels = 6;
    int downPixels = 6;
    float bounceSpeed = 1;
    bool Quantized = false;  // to whole pixels of the game
    bool BobDuringBossIntros = false;

    // Around which an object of the world moves.
    Vector3 AbsoluteStartPosition() const { return m_startAbsolutePosition; }
    void SetAbsoluteStartPosition(Vector3 value) { m_startAbsolutePosition = value; }

private:
    Vector3 m_startAbsolutePosition;
};
