#pragma once
#include "physics/PixelBox.h"

// Counts the bodies on each half unit, to tell at once where there is none. Places that are far apart share a count.
class TakenPlaces {
public:
    void Add(const PixelBox& pixels) { Count(CellsOf(pixels), 1); }
    void Remove(const PixelBox& pixels) { Count(CellsOf(pixels), -1); }

    // May be false where there is none.
    bool IsFree(const PixelBox& pixels) const {
        PixelBox cells = CellsOf(pixels);
        unsigned width = cells.max.x - cells.min.x, height = cells.max.y - cells.min.y;
        if (width >= kShared || height > 2 || m_hugeBodies > 0) return false;
        auto row = [&](int y) { return m_taken[y % kSide * kWordsPerRow + cells.min.x / kShared % kWordsPerRow]; };
        uint64_t taken = row(cells.min.y) | row((cells.min.y + cells.max.y) / 2) | row(cells.max.y);
        return (taken >> cells.min.x % kShared & ((uint64_t{2} << width) - 1)) == 0;
    }

private:
    // A word has a bit for each of 64 cells in a row. The next one begins in its middle, so that what is narrow is
    // always in one of them.
    static constexpr unsigned kSide = 512, kShared = 32, kWordsPerRow = kSide / kShared;

    static PixelBox CellsOf(const PixelBox& pixels) {
        constexpr int kShift = 3, kFarCells = 1 << 20;  // so that none is below zero
        auto cellOf = [](int pixel) { return (pixel >> kShift) + kFarCells; };
        return {{cellOf(pixels.min.x), cellOf(pixels.min.y)}, {cellOf(pixels.max.x), cellOf(pixels.max.y)}};
    }

    void Count(const PixelBox& cells, int change) {
        constexpr int kHuge = 128;
        if (cells.max.x - cells.min.x > kHuge || cells.max.y - cells.min.y > kHuge) {
            m_hugeBodies += change;
            return;
        }
        for (unsigned y = cells.min.y; y <= static_cast<unsigned>(cells.max.y); ++y)
            for (unsigned x = cells.min.x; x <= static_cast<unsigned>(cells.max.x); ++x) {
                uint16_t& count = m_counts[y % kSide * kSide + x % kSide];
                count += change;
                SetTaken(x, y, count > 0);
            }
    }

    void SetTaken(unsigned x, unsigned y, bool isTaken) {
        for (unsigned shift : {0u, kShared}) {
            uint64_t& word = m_taken[y % kSide * kWordsPerRow + (x - shift) / kShared % kWordsPerRow];
            uint64_t bit = uint64_t{1} << (x % kShared + shift);
            word = isTaken ? word | bit : word & ~bit;
        }
    }

    std::vector<uint16_t> m_counts = std::vector<uint16_t>(kSide * kSide);
    std::vector<uint64_t> m_taken = std::vector<uint64_t>(kSide * kWordsPerRow);
    int m_hugeBodies = 0;
};
