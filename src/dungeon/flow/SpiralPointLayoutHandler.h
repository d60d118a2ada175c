#pragma once
#include <atomic>

#include "dungeon/cells/IntRect.h"

// Moves one set of rectangles about until it collides with none of another, by several threads at once. The result is
// that of a single one: the first offset that fits.
class SpiralPointLayoutHandler {
public:
    SpiralPointLayoutHandler(std::vector<IntRect> canvas, std::vector<IntRect> otherCanvas,
                             std::vector<IntVector2> offsets)
        : m_canvas(std::move(canvas)),
          m_otherCanvas(std::move(otherCanvas)),
          m_offsets(std::move(offsets)),
          m_result(static_cast<int>(m_offsets.size())) {}

    std::optional<IntVector2> FindFirstFree();

private:
    void ThreadRun();
    bool CheckRectangleDecompositionCollisions(IntVector2 otherCanvasOffset) const;

    std::vector<IntRect> m_canvas;
    std::vector<IntRect> m_otherCanvas;
    std::vector<IntVector2> m_offsets;
    std::atomic<int> m_next = 0;
    std::atomic<int> m_result;  // the number of offsets until one is found
};
