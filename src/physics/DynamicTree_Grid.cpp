#include <bit>

#include "physics/DynamicTree.h"

namespace OrvikDynamicTree {
namespace {
// Whole cells from far in the lower left, where no body is. What is out there all the same is in the first ones.
int WholeCells(float units, float cellsPerUnit, float reach = 0) {
    constexpr float kFarCells = 16384;
    return static_cast<int>(std::clamp(units * cellsPerUnit - reach + kFarCells, 0.0f, 2 * kFarCells));
}

// The smallest cells are one and a half units wide: most bodies fit.
constexpr float kSmallestCell = 1.5f;
constexpr float CellsPerUnit(int level) { return 1 / (kSmallestCell * (1 << level)); }
}  // namespace

unsigned DynamicTree::CellOf(const TreeBounds& aabb) {
    // The exponent of a number says which power of two is above it.
    Vector2 size = (aabb.upperBound - aabb.lowerBound) * CellsPerUnit(0);
    int exponent = static_cast<int>(std::bit_cast<uint32_t>(std::max(size.x, size.y)) >> 23) - 127;
    int level = std::clamp(exponent + 1, 0, kLevels - 1);
    unsigned x = 0, y = 0;
    if (level < kLevels - 1) {
        x = WholeCells(aabb.lowerBound.x, CellsPerUnit(level)) % kCellsPerSide;
        y = WholeCells(aabb.lowerBound.y, CellsPerUnit(level)) % kCellsPerSide;
    }
    return (level * kCellsPerSide + y) * kCellsPerSide + x;
}

void DynamicTree::AddToGrid(int leaf, unsigned cell) {
    unsigned place = cell % kCellsPerLevel;
    std::unique_ptr<Level>& level = m_levels[cell / kCellsPerLevel];
    if (!level) {
        level = std::make_unique<Level>();
        level->firstLeaves.fill(kNullNode);
    }
    TreeNode& node = m_nodes[leaf];
    int& first = level->firstLeaves[place];
    node.cell = cell;
    node.previous = kNullNode;
    node.next = first;
    if (first != kNullNode) m_nodes[first].previous = leaf;
    first = leaf;
    level->usedCells[place / 64] |= uint64_t{1} << place % 64;
    ++level->leafCount;
    m_usedLevels |= 1u << cell / kCellsPerLevel;
}

void DynamicTree::RemoveFromGrid(int leaf) {
    const TreeNode& node = m_nodes[leaf];
    unsigned place = node.cell % kCellsPerLevel;
    Level& level = *m_levels[node.cell / kCellsPerLevel];
    if (node.next != kNullNode) m_nodes[node.next].previous = node.previous;
    (node.previous != kNullNode ? m_nodes[node.previous].next : level.firstLeaves[place]) = node.next;
    if (level.firstLeaves[place] == kNullNode) level.usedCells[place / 64] &= ~(uint64_t{1} << place % 64);
    if (--level.leafCount == 0) m_usedLevels &= ~(1u << node.cell / kCellsPerLevel);
}

void DynamicTree::MoveInGrid(int leaf, const TreeBounds& tightAabb) {
    m_nodes[leaf].tightAabb = tightAabb;
    unsigned cell = CellOf(tightAabb);
    if (cell == m_nodes[leaf].cell) return;
    RemoveFromGrid(leaf);
    AddToGrid(leaf, cell);
}

void DynamicTree::FindInGrid(const TreeBounds& aabb) const {
    constexpr float kReach = 1.01f;  // of a leaf beyond its cell, and a little for rounding
    size_t begin = m_found.size();
    for (unsigned levels = m_usedLevels; levels != 0; levels &= levels - 1) {
        int index = std::countr_zero(levels);
        int left = 0, right = 0, bottom = 0, top = 0;
        if (index < kLevels - 1) {
            float scale = CellsPerUnit(index);
            left = WholeCells(aabb.lowerBound.x, scale, kReach);
            right = WholeCells(aabb.upperBound.x, scale);
            bottom = WholeCells(aabb.lowerBound.y, scale, kReach);
            top = WholeCells(aabb.upperBound.y, scale);
        }
        FindInCells(*m_levels[index], {left, bottom}, {right, top}, aabb);
    }
    if (m_found.size() - begin > 1) SortAsInTree(std::span(m_found).subspan(begin));
}

// Looks at the used cells of several rows at once, so that there is little to decide on the way.
void DynamicTree::FindInCells(const Level& level, IntVector2 first, IntVector2 last, const TreeBounds& aabb) const {
    constexpr int kRowsAtOnce = 4, kColumnsAtOnce = 16;
    for (int left = first.x; left <= last.x; left += kColumnsAtOnce)
        for (int bottom = first.y; bottom <= last.y; bottom += kRowsAtOnce) {
            uint64_t columns = (uint64_t{2} << std::min(last.x - left, kColumnsAtOnce - 1)) - 1, used = 0;
            for (int i = 0; i < kRowsAtOnce; ++i) {
                uint64_t row = level.UsedCells(left, bottom + i) & columns;
                used |= (bottom + i <= last.y ? row : 0) << (i * kColumnsAtOnce);
            }
            for (; used != 0; used &= used - 1) {
                int place = std::countr_zero(used);
                unsigned x = (left + place % kColumnsAtOnce) % kCellsPerSide;
                unsigned y = (bottom + place / kColumnsAtOnce) % kCellsPerSide;
                for (int leaf = level.firstLeaves[y * kCellsPerSide + x]; leaf != kNullNode;
                     leaf = m_nodes[leaf].next) {
                    const TreeNode& node = m_nodes[leaf];
                    if (TreeBounds::TreeTestOverlap(node.tightAabb, aabb) &&
                        TreeBounds::TreeTestOverlap(node.fatAabb, aabb))
                        m_found.push_back(leaf);
                }
            }
        }
}

void DynamicTree::SortAsInTree(std::span<int> leaves) const {
    ScratchList<std::pair<uint64_t, int>> order;
    for (int leaf : leaves) order.list.emplace_back(PathTo(leaf), leaf);
    std::ranges::sort(order.list);
    std::ranges::transform(order.list, leaves.begin(), [](const auto& entry) { return entry.second; });
}

// The turns on the way down from the root, the first one in the highest bit.
uint64_t DynamicTree::PathTo(int leaf) const {
    uint64_t path = 0;
    for (int node = leaf; m_nodes[node].parent != kNullNode; node = m_nodes[node].parent) {
        uint64_t isVisitedLater = m_nodes[m_nodes[node].parent].child1 == node;
        path = path >> 1 | isVisitedLater << 63;
    }
    return path;
}
}  // namespace OrvikDynamicTree
