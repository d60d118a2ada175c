#pragma once
#include "core/IntVector2.h"
#include "engine/math/Mathf.h"

// Where a body is: the whole pixel on which it stands, and the part of a pixel that its motion has gathered since, in
// units. 16 pixels make a unit.
class Position {
public:
    constexpr Position() = default;
    constexpr Position(int pixelX, int pixelY) : m_position(pixelX, pixelY) {}
    constexpr Position(IntVector2 pixelPosition, Vector2 remainder = {})
        : m_position(pixelPosition), m_remainder(remainder) {}
    // Units go to the nearest pixel, from halfway to the even one, and what is left is the remainder.
    Position(float unitX, float unitY) {
        SetUnitX(unitX);
        SetUnitY(unitY);
    }
    Position(Vector2 unitPosition) : Position(unitPosition.x, unitPosition.y) {}
    Position(Vector3 unitPosition) : Position(unitPosition.x, unitPosition.y) {}

    int X() const { return m_position.x; }
    int Y() const { return m_position.y; }
    IntVector2 PixelPosition() const { return m_position; }
    float UnitX() const { return m_position.x * kUnitsPerPixel + m_remainder.x; }
    float UnitY() const { return m_position.y * kUnitsPerPixel + m_remainder.y; }
    Vector2 UnitPosition() const { return {UnitX(), UnitY()}; }
    Vector2 Remainder() const { return m_remainder; }

    // Whole pixels leave no remainder on their axis.
    void SetX(int x) {
        m_position.x = x;
        m_remainder.x = 0;
    }
    void SetY(int y) {
        m_position.y = y;
        m_remainder.y = 0;
    }
    void SetPixelPosition(IntVector2 pixelPosition) { *this = Position(pixelPosition); }
    void SetUnitX(float x) { Split(x, m_position.x, m_remainder.x); }
    void SetUnitY(float y) { Split(y, m_position.y, m_remainder.y); }
    void SetUnitPosition(Vector2 unitPosition) { *this = Position(unitPosition); }
    void SetRemainder(Vector2 remainder) { m_remainder = remainder; }

    Position operator+(Vector2 units) const { return UnitPosition() + units; }
    Position operator+(IntVector2 pixels) const { return {m_position + pixels, m_remainder}; }

    // The whole pixels as a vector, in pixels and in units.
    Vector2 GetVector2() const { return m_position.ToVector2(); }
    Vector2 GetPixelVector2() const { return m_position.ToVector2() * kUnitsPerPixel; }
    // By how many whole pixels a move would change the position.
    IntVector2 GetPixelDelta(Vector2 unitDelta) const {
        Vector2 pixels = (unitDelta + UnitPosition()) * kPixelsPerUnit;
        return IntVector2(Mathf::RoundToInt(pixels.x), Mathf::RoundToInt(pixels.y)) - m_position;
    }

private:
    static constexpr float kPixelsPerUnit = 16, kUnitsPerPixel = 0.0625f;

    static void Split(float units, int& pixel, float& remainder) {
        pixel = Mathf::RoundToInt(units * kPixelsPerUnit);
        remainder = units - pixel * kUnitsPerPixel;
    }

    IntVector2 m_position;
    Vector2 m_remainder;
};
