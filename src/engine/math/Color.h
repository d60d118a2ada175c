/*
 * Holds a colour either as four floats to reckon with or as four bytes, and turns each form into
 * the other without a cast. The arithmetic belongs to the floats and clamps nothing, so sums may
 * pass 1; the range is enforced on the way to bytes.
 */
#pragma once
#include <cstdint>

struct Color32;

// Channels 0 to 1, alpha not multiplied in.
struct Color {
    float r = 0, g = 0, b = 0, a = 0;

    constexpr Color() = default;
    constexpr Color(float r, float g, float b, float a = 1) : r(r), g(g), b(b), a(a) {}
    // The body must wait until Color32 is complete, below.
    constexpr Color(Color32 c);

    constexpr Color operator+(const Color& o) const { return {r + o.r, g + o.g, b + o.b, a + o.a}; }
    constexpr Color operator-(const Color& o) const { return {r - o.r, g - o.g, b - o.b, a - o.a}; }
    constexpr Color operator*(const Color& o) const { return {r * o.r, g * o.g, b * o.b, a * o.a}; }
    constexpr Color operator*(float s) const { return {r * s, g * s, b * s, a * s}; }
    constexpr bool operator==(const Color&) const = default;

    static Color Lerp(const Color& a, const Color& b, float t);

    static constexpr Color White() { return {1, 1, 1, 1}; }
    static constexpr Color Black() { return {0, 0, 0, 1}; }
    static constexpr Color Clear() { return {0, 0, 0, 0}; }
    static constexpr Color Red() { return {1, 0, 0, 1}; }
    static constexpr Color Green() { return {0, 1, 0, 1}; }
    static constexpr Color Blue() { return {0, 0, 1, 1}; }
    static constexpr Color Yellow() { return {1, 235.0f / 255.0f, 4.0f / 255.0f, 1}; }
    static constexpr Color Gray() { return {0.5f, 0.5f, 0.5f, 1}; }
    static constexpr Color Cyan() { return {0, 1, 1, 1}; }
    static constexpr Color Magenta() { return {1, 0, 1, 1}; }
};

struct Color32 {
    uint8_t r = 0, g = 0, b = 0, a = 0;

    constexpr Color32() = default;
    constexpr Color32(uint8_t r, uint8_t g, uint8_t b, uint8_t a = 255) : r(r), g(g), b(b), a(a) {}
    constexpr Color32(const Color& c) : r(Byte(c.r)), g(Byte(c.g)), b(Byte(c.b)), a(Byte(c.a)) {}
    constexpr bool operator==(const Color32&) const = default;

private:
    // Clamps first, as casting a float beyond a byte's range is undefined. Adding 0.5 makes the
    // cut round to the nearest: 0.5 gives 127.5 + 0.5 = 128.
    static constexpr uint8_t Byte(float v) { return static_cast<uint8_t>((v < 0 ? 0 : v > 1 ? 1 : v) * 255.0f + 0.5f); }
};

// A byte turned into a float here comes back unchanged through Byte.
constexpr Color::Color(Color32 c) : r(c.r / 255.0f), g(c.g / 255.0f), b(c.b / 255.0f), a(c.a / 255.0f) {}
