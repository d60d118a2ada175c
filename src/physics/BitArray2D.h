#pragma once
#include "engine/Core.h"

// A grid of bits: the pixels that a collider covers, the cells that a spill covers. It can keep a number beside each
// bit, stands for a full rectangle without storing any, and uses its memory again when it gets another size.
class BitArray2D {
public:
    // Gives the new number of a cell that is being set.
    using SetBackingFloatFunc = std::function<float(int x, int y, bool value, float currentFloatValue)>;

    BitArray2D() = default;
    explicit BitArray2D(bool useBackingFloats) : m_usesBackingFloats(useBackingFloats) {}

    int Width() const { return m_width; }
    int Height() const { return m_height; }
    bool IsEmpty() const { return m_width == 0 && m_height == 0; }
    // It was given a size at least once.
    bool IsValid() const { return m_isValid; }
    // Every cell reads as set.
    bool IsAabb() const { return m_isAabb; }
    bool UsesBackingFloats() const { return m_usesBackingFloats; }

    // Without a fixed size there is room to grow. Numbers are left as they are unless they get a default.
    void Reinitialize(int width, int height, bool fixedSize = false);
    void ReinitializeWithDefault(int width, int height, bool defaultValue, float defaultFloatValue = 0,
                                 bool fixedSize = false);

    // Cells outside the grid are not to be asked for.
    bool Get(int x, int y) const { return m_isAabb || (m_bits[WordOf(x, y)] >> (y % 64) & 1); }
    void Set(int x, int y, bool value) {
        uint64_t bit = uint64_t{1} << (y % 64), &word = m_bits[WordOf(x, y)];
        word = value ? word | bit : word & ~bit;
    }
    // 64 cells at once: from this one up, the lowest bit first. What is above the grid isn't set.
    uint64_t GetColumn(int x, int y) const;
    float GetFloat(int x, int y) const { return m_floats[x + y * m_width]; }
    void SetFloat(int x, int y, float value) { m_floats[x + y * m_width] = value; }

    // Leave out what is outside the grid.
    void SetSafe(int x, int y, bool value, const SetBackingFloatFunc& floatFunc = {});
    void SetColumn(int x, int y0, int y1, bool value, const SetBackingFloatFunc& floatFunc = {});
    void SetCircle(int x0, int y0, int radius, bool value, const SetBackingFloatFunc& floatFunc = {});

private:
    size_t CellCount() const { return static_cast<size_t>(m_width) * m_height; }
    // The words of a column follow each other.
    size_t WordsPerColumn() const { return (m_height + 63) / 64; }
    size_t WordOf(int x, int y) const { return x * WordsPerColumn() + y / 64; }

    bool m_isValid = false;
    bool m_isAabb = false;
    bool m_usesBackingFloats = false;
    int m_width = 0, m_height = 0;
    std::vector<uint64_t> m_bits;
    std::vector<float> m_floats;
};
