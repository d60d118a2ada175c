#pragma once
#include "engine/Core.h"

class SpeculativeRigidbody;
class qvControl;

// Moves a control, or an object of the world, gently up and down.
class QVGentleBob : public Component {
public:
    // In the game's pixels, or the GUI's: a control moves between both distances below its place.
    int upPixels = 6;
    int downPixels = 6;
    float bounceSpeed = 1;
    bool Quantized = false;  // to whole pixels of the game
    bool BobDuringBossIntros = false;

    // Around which an object of the world moves.
    Vector3 AbsoluteStartPosition() const { return m_startAbsolutePosition; }
    void SetAbsoluteStartPosition(Vector3 value) { m_startAbsolutePosition = value; }

    void WhenStarted() override;
    void EachFrame() override;
    void WhenDisabled() override;

private:
    void MoveBody(Vector3 target, float deltaTime) const;

    Ref<qvControl> m_control;
    Ref<SpeculativeRigidbody> m_rigidbody;
    Vector3 m_startAbsolutePosition;
    Vector3 m_startRelativePosition;
    float t = 0;
};
