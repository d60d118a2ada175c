#pragma once
#include "engine/math/Quaternion.h"

// Acts on column vectors: in a * b, b is applied first. Stored column by column, as the graphics interface takes it.
struct Matrix4 {
    float m[16] = {1, 0, 0, 0, 0, 1, 0, 0, 0, 0, 1, 0, 0, 0, 0, 1};

    constexpr float& operator()(int row, int column) { return m[column * 4 + row]; }
    constexpr float operator()(int row, int column) const { return m[column * 4 + row]; }

    static constexpr Matrix4 Identity() { return {}; }
    static Matrix4 TRS(Vector3 position, Quaternion rotation, Vector3 scale);
    // Both look along -z and give depths from -1 (near) to 1 (far).
    static Matrix4 Ortho(float left, float right, float bottom, float top, float near, float far);
    static Matrix4 Perspective(float verticalDegrees, float aspect, float near, float far);

    Matrix4 operator*(const Matrix4& o) const;
    constexpr Vector4 operator*(Vector4 v) const {
        return {m[0] * v.x + m[4] * v.y + m[8] * v.z + m[12] * v.w, m[1] * v.x + m[5] * v.y + m[9] * v.z + m[13] * v.w,
                m[2] * v.x + m[6] * v.y + m[10] * v.z + m[14] * v.w,
                m[3] * v.x + m[7] * v.y + m[11] * v.z + m[15] * v.w};
    }
    // For matrices without perspective; ProjectPoint is for the others.
    constexpr Vector3 MultiplyPoint(Vector3 p) const { return MultiplyVector(p) + Vector3(m[12], m[13], m[14]); }
    constexpr Vector3 MultiplyVector(Vector3 v) const {
        return {m[0] * v.x + m[4] * v.y + m[8] * v.z, m[1] * v.x + m[5] * v.y + m[9] * v.z,
                m[2] * v.x + m[6] * v.y + m[10] * v.z};
    }
    constexpr Vector3 ProjectPoint(Vector3 p) const {
        Vector4 v = *this * Vector4(p.x, p.y, p.z, 1);
        return Vector3(v.x, v.y, v.z) / v.w;
    }

    // All zeros when there is none, as for a scale of 0.
    Matrix4 Inverse() const;
    Matrix4 Transpose() const;
    constexpr bool operator==(const Matrix4&) const = default;
};
