#pragma once
#include "engine/Core.h"

// A wave about a straight line.
struct HelixPath {
    void Begin(Vector2 position, Vector2 forward, Vector2 sideways);
    bool HasBegun() const { return m_hasBegun; }
    void Turn(float degrees);
    // Where it is after so many seconds.
    Vector2 Advance(float time, float speed, float wavelength, float amplitude);
    // The line's direction.
    float Angle() const;

    static float WaveAt(float time, float speed, float wavelength, float amplitude);

private:
    bool m_hasBegun = false;
    Vector2 m_initialRightVector;
    Vector2 m_initialUpVector;
    Vector2 m_privateLastPosition;
    float m_displacement = 0;  // along the line, and to its side
    float m_yDisplacement = 0;
};
