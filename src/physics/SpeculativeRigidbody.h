#pragma once
#include "core/OrvikBehaviour.h"
#include "physics/Position.h"

class SpeculativeRigidbody : public OrvikBehaviour {
public:
    Vector2 Velocity;

    ::Position Position() const { return m_position; }
    Vector2 UnitCenter() const;

private:
    ::Position m_position;
};
