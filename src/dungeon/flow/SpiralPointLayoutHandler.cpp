#include "dungeon/flow/SpiralPointLayoutHandler.h"

#include <thread>

std::optional<IntVector2> SpiralPointLayoutHandler::FindFirstFree() {
    {
        std::vector<std::jthread> threads;
        for (int i = 0; i < 6; ++i) threads.emplace_back([this] { ThreadRun(); });
    }
    if (m_result == std::ssize(m_offsets)) return {};
    return m_offsets[m_result];
}

void SpiralPointLayoutHandler::ThreadRun() {
    for (int index = m_next++; index < m_result; index = m_next++) {
        if (CheckRectangleDecompositionCollisions(m_offsets[index])) continue;
        int best = m_result;
        while (index < best && !m_result.compare_exchange_weak(best, index)) {
        }
    }
}

bool SpiralPointLayoutHandler::CheckRectangleDecompositionCollisions(IntVector2 otherCanvasOffset) const {
    return std::ranges::any_of(m_otherCanvas, [&](const IntRect& moved) {
        return std::ranges::any_of(m_canvas, [&](const IntRect& placed) {
            return IntVector2::AABBOverlap(moved.Min() + otherCanvasOffset, moved.Dimensions(), placed.Min(),
                                           placed.Dimensions());
        });
    });
}
