/*
 * Steps a point along a straight line while a sine swings it to the side. Begin sets the start and
 * both axes, then Advance adds to the last position only what has changed since the previous call.
 */
#include "combat/shots/HelixPath.h"

#include <numbers>

#include "core/Vector2Extensions.h"

void HelixPath::Begin(Vector2 position, Vector2 forward, Vector2 sideways) {
    m_hasBegun = true;
    m_initialRightVector = forward;
    m_initialUpVector = sideways;
    m_privateLastPosition = position;
    m_displacement = m_yDisplacement = 0;
}

void HelixPath::Turn(float degrees) {
    // NaN would spoil both axes for good.
    if (std::isnan(degrees)) return;
    m_initialUpVector = Rotate(m_initialUpVector, degrees);
    m_initialRightVector = Rotate(m_initialRightVector, degrees);
}

float HelixPath::Angle() const { return ToAngle(m_initialRightVector); }

float HelixPath::WaveAt(float time, float speed, float wavelength, float amplitude) {
    // A full swing takes twice the wavelength. At speed 6, wavelength 3 and amplitude 1, the peak
    // comes at 0.25 s and the line is crossed again at 0.5 s.
    return amplitude * Mathf::Sin(time * std::numbers::pi_v<float> * speed / wavelength);
}

// Time is the total since Begin, not the length of a frame.
Vector2 HelixPath::Advance(float time, float speed, float wavelength, float amplitude) {
    float displacement = time * speed, yDisplacement = WaveAt(time, speed, wavelength, amplitude);
    m_privateLastPosition +=
        m_initialRightVector * (displacement - m_displacement) + m_initialUpVector * (yDisplacement - m_yDisplacement);
    m_displacement = displacement;
    m_yDisplacement = yDisplacement;
    return m_privateLastPosition;
}
