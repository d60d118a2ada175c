/*
 * Sizes, fills and reads a grid of one bit per cell, each column packed into 64-bit words. A size
 * must be given first, as word offsets and bounds checks rest on it. SetCircle draws through
 * SetColumn and that through SetSafe, where cells outside the grid are dropped.
 */
#include "physics/BitArray2D.h"

namespace {
constexpr size_t kSizeScalar = 2;

// Nothing is copied into the new memory.
template <class T>
void Grow(std::vector<T>& cells, size_t size, bool fixedSize) {
    if (cells.size() < size) cells = std::vector<T>(fixedSize ? size : size * kSizeScalar);
}
}  // namespace

void BitArray2D::Reinitialize(int width, int height, bool fixedSize) {
    m_width = width;
    m_height = height;
    m_isValid = true;
    m_isAabb = false;
    Grow(m_bits, width * WordsPerColumn(), fixedSize);
    // Kept memory still holds the last grid's bits.
    std::fill_n(m_bits.begin(), width * WordsPerColumn(), 0);
    if (m_usesBackingFloats) Grow(m_floats, CellCount(), fixedSize);
}

void BitArray2D::ReinitializeWithDefault(int width, int height, bool defaultValue, float defaultFloatValue,
                                         bool fixedSize) {
    if (defaultValue && !m_usesBackingFloats) {
        // Needs no memory.
        m_width = width;
        m_height = height;
    } else {
        Reinitialize(width, height, fixedSize);
    }
    m_isValid = true;
    m_isAabb = defaultValue;
    if (m_usesBackingFloats) std::fill_n(m_floats.begin(), CellCount(), defaultFloatValue);
}

uint64_t BitArray2D::GetColumn(int x, int y) const {
    int left = m_height - y;
    // With height 10 and y 3, seven cells are left and the mask is 127. A shift by 64 is
    // undefined, so a full word is written out instead.
    if (m_isAabb) return left < 64 ? (uint64_t{1} << left) - 1 : ~uint64_t{0};
    const uint64_t* word = &m_bits[WordOf(x, y)];
    uint64_t bits = *word >> y % 64;
    // The next word fills the gap on top, unless y is a multiple of 64, which would shift by 64,
    // or the column ends here.
    bool goesOn = y % 64 != 0 && y / 64 + 1 < static_cast<int>(WordsPerColumn());
    return goesOn ? bits | word[1] << (64 - y % 64) : bits;
}

void BitArray2D::SetSafe(int x, int y, bool value, const SetBackingFloatFunc& floatFunc) {
    if (x < 0 || y < 0 || x >= m_width || y >= m_height) return;
    Set(x, y, value);
    if (floatFunc) SetFloat(x, y, floatFunc(x, y, value, GetFloat(x, y)));
}

void BitArray2D::SetColumn(int x, int y0, int y1, bool value, const SetBackingFloatFunc& floatFunc) {
    for (int y = std::min(y0, y1); y <= std::max(y0, y1); ++y) SetSafe(x, y, value, floatFunc);
}

// Radius 2 fills y0 - 1 to y0 + 1 in the two outermost columns and y0 - 2 to y0 + 2 in the three
// between. Columns repeat, so floatFunc may run more than once for a cell.
void BitArray2D::SetCircle(int x0, int y0, int radius, bool value, const SetBackingFloatFunc& floatFunc) {
    int x = radius, y = 0, error = 1 - radius;
    while (x >= y) {
        SetColumn(x0 + x, y0 + y, y0 - y, value, floatFunc);
        SetColumn(x0 + y, y0 + x, y0 - x, value, floatFunc);
        SetColumn(x0 - y, y0 + x, y0 - x, value, floatFunc);
        SetColumn(x0 - x, y0 + y, y0 - y, value, floatFunc);
        ++y;
        if (error > 0) {
            --x;
            error += 2 * (y - x) + 1;
        } else {
            error += 2 * y + 1;
        }
    }
}
