#pragma once
#include "engine/Core.h"

class spkSlicedSprite;

// A line that shows where something is going to strike. It grows to its length and, after Cleanup, shrinks towards its
// far end and goes.
class LineReticleController : public Component {
public:
    float MinLength = 0;  // in units
    float Speed = 0;

    void Init(Vector3 pos, Quaternion rotation, float maxLength);
    void Cleanup() { m_state = State::Shrinking; }

    void WhenCreated() override;
    void EachFrame() override;

private:
    enum class State { Growing, Static, Shrinking };
    void SetLength(float length);

    Ref<spkSlicedSprite> m_slicedSprite;
    State m_state = State::Static;
    float m_currentLength = 0;
    float m_maxLength = 0;
};
