/*
 * Builds transforms and projections, and multiplies, inverts and transposes them. The projections
 * start from the identity that a new Matrix4 holds and set only the cells that differ. Code that
 * indexes m directly relies on its order, four values for each column. Inverse has a quick path
 * for a pure shift and a general one by cofactors.
 */
#include "engine/math/Matrix4.h"

#include <algorithm>

#include "engine/math/Mathf.h"

Matrix4 Matrix4::TRS(Vector3 position, Quaternion q, Vector3 scale) {
    float xx = q.x * q.x, yy = q.y * q.y, zz = q.z * q.z;
    float xy = q.x * q.y, xz = q.x * q.z, yz = q.y * q.z;
    float wx = q.w * q.x, wy = q.w * q.y, wz = q.w * q.z;
    // x, y and z are the turned axes, each times its own scale, so scaling comes before turning. q
    // must have length 1. For 90 degrees about z, zz and wz are 0.5, and x becomes (1 - 1, 2 *
    // 0.5, 0) = (0, 1, 0).
    Vector3 x = Vector3(1 - 2 * (yy + zz), 2 * (xy + wz), 2 * (xz - wy)) * scale.x;
    Vector3 y = Vector3(2 * (xy - wz), 1 - 2 * (xx + zz), 2 * (yz + wx)) * scale.y;
    Vector3 z = Vector3(2 * (xz + wy), 2 * (yz - wx), 1 - 2 * (xx + yy)) * scale.z;
    return {{x.x, x.y, x.z, 0, y.x, y.y, y.z, 0, z.x, z.y, z.z, 0, position.x, position.y, position.z, 1}};
}

Matrix4 Matrix4::Ortho(float left, float right, float bottom, float top, float near, float far) {
    Matrix4 r;
    // Opposite edges must differ, or this divides by 0. With left 0 and right 10, x = 10 gives 0.2
    // * 10 - 1 = 1.
    r(0, 0) = 2 / (right - left);
    r(1, 1) = 2 / (top - bottom);
    r(2, 2) = -2 / (far - near);
    r(0, 3) = -(right + left) / (right - left);
    r(1, 3) = -(top + bottom) / (top - bottom);
    r(2, 3) = -(far + near) / (far - near);
    return r;
}

Matrix4 Matrix4::Perspective(float verticalDegrees, float aspect, float near, float far) {
    float focus = 1 / Mathf::Tan(verticalDegrees * 0.5f * Mathf::Deg2Rad);
    Matrix4 r;
    r(0, 0) = focus / aspect;
    r(1, 1) = focus;
    r(2, 2) = -(far + near) / (far - near);
    r(2, 3) = -2 * far * near / (far - near);
    // Makes w the distance ahead, -z, by which ProjectPoint divides. With near 1 and far 3, z = -3
    // gives (6 - 3) / 3 = 1.
    r(3, 2) = -1;
    // Clears the identity's 1, which would otherwise be added to w.
    r(3, 3) = 0;
    return r;
}

Matrix4 Matrix4::operator*(const Matrix4& o) const {
    Matrix4 r;
    for (int column = 0; column < 4; column++) {
        const float* v = o.m + column * 4;
        for (int row = 0; row < 4; row++) {
            r(row, column) = m[row] * v[0] + m[row + 4] * v[1] + m[row + 8] * v[2] + m[row + 12] * v[3];
        }
    }
    return r;
}

Matrix4 Matrix4::Inverse() const {
    static constexpr Matrix4 kIdentity;
    // Most objects are neither turned nor scaled.
    if (std::equal(m, m + 12, kIdentity.m) && m[15] == 1) {
        Matrix4 r;
        // Subtracting from 0 turns a 0 into 0, where a minus sign would give -0.
        for (int i = 12; i < 15; ++i) r.m[i] = 0 - m[i];
        return r;
    }
    // Determinants of the 2 by 2 blocks of the upper two and of the lower two stored rows.
    auto block = [this](int row, int a, int b) {
        // A stored row is a column of the matrix. As the inverse of a transpose is the transpose
        // of the inverse, the result still lands in the right order.
        const float* v = m + row * 4;
        return v[a] * v[b + 4] - v[b] * v[a + 4];
    };
    float s0 = block(0, 0, 1), s1 = block(0, 0, 2), s2 = block(0, 0, 3);
    float s3 = block(0, 1, 2), s4 = block(0, 1, 3), s5 = block(0, 2, 3);
    float c0 = block(2, 0, 1), c1 = block(2, 0, 2), c2 = block(2, 0, 3);
    float c3 = block(2, 1, 2), c4 = block(2, 1, 3), c5 = block(2, 2, 3);
    // Each upper block meets the lower block of the other two places: s0 uses 0 and 1, c5 uses 2
    // and 3.
    float determinant = s0 * c5 - s1 * c4 + s2 * c3 + s3 * c2 - s4 * c1 + s5 * c0;
    Matrix4 r;
    // Only an exact 0 counts: a scale of 0.01 on all axes has a determinant near 0.000001 and is
    // still inverted.
    if (determinant == 0) {
        for (float& v : r.m) v = 0;
        return r;
    }
    float cofactors[16] = {
        m[5] * c5 - m[6] * c4 + m[7] * c3,     -m[1] * c5 + m[2] * c4 - m[3] * c3,
        m[13] * s5 - m[14] * s4 + m[15] * s3,  -m[9] * s5 + m[10] * s4 - m[11] * s3,
        -m[4] * c5 + m[6] * c2 - m[7] * c1,    m[0] * c5 - m[2] * c2 + m[3] * c1,
        -m[12] * s5 + m[14] * s2 - m[15] * s1, m[8] * s5 - m[10] * s2 + m[11] * s1,
        m[4] * c4 - m[5] * c2 + m[7] * c0,     -m[0] * c4 + m[1] * c2 - m[3] * c0,
        m[12] * s4 - m[13] * s2 + m[15] * s0,  -m[8] * s4 + m[9] * s2 - m[11] * s0,
        -m[4] * c3 + m[5] * c1 - m[6] * c0,    m[0] * c3 - m[1] * c1 + m[2] * c0,
        -m[12] * s3 + m[13] * s1 - m[14] * s0, m[8] * s3 - m[9] * s1 + m[10] * s0,
    };
    for (int i = 0; i < 16; i++) r.m[i] = cofactors[i] / determinant;
    return r;
}

Matrix4 Matrix4::Transpose() const {
    Matrix4 r;
    for (int row = 0; row < 4; row++) {
        for (int column = 0; column < 4; column++) r(row, column) = (*this)(column, row);
    }
    return r;
}
