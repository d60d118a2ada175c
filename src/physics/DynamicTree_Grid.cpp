#include <bit>

#include "physics/DynamicTree.h"

namespace OrvikDynamicTree {
namespace {
// The smallest cells are one and a half units wide: most bodies fit. Cells count from far in the lower left, where no
// body is. What is out there all the same is in the first ones.
IntVector2 SmallestCellAt(Vector2 place) {
    constexpr float kCellsPerUnit = 1 / 1.5f, kFarCells = 16384;
    auto cellAt = [](float units) {
        return static_cast<int>(std::clamp(units * kCellsPerUnit + kFarCells, 0.0f, 2 * kFarCells));
    };
    return {cellAt(place.x), cellAt(place.y)};
}
}  // namespace

unsigned DynamicTree::CellOf(const TreeBounds& aabb) {
    // The exponent of a number says which power of two is above it. Rounding takes a little of each cell.
    constexpr float kPartsOfCell = 1 / 1.48f;
    Vector2 size = aabb.upperBound - aabb.lowerBound;
    int exponent = static_cast<int>(std::bit_cast<uint32_t>(std::max(size.x, size.y) * kPartsOfCell) >> 23) - 127;
    unsigned level = std::clamp(exponent + 1, 0, kLevels - 1);
    if (level == kLevels - 1) return level * kCellsPerLevel;
    IntVector2 cell = SmallestCellAt(aabb.lowerBound);
    unsigned x = (cell.x >> level) % kCellsPerSide, y = (cell.y >> level) % kCellsPerSide;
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
    constexpr int kColumnsAtOnce = 8;  // more than small boxes touch, and as many rows
    IntVector2 low = SmallestCellAt(aabb.lowerBound), high = SmallestCellAt(aabb.upperBound);
    for (unsigned levels = m_usedLevels; levels != 0; levels &= levels - 1) {
        int index = std::countr_zero(levels);
        const Level& level = *m_levels[index];
        if (index == kLevels - 1) {
            FindInCell(level.firstLeaves[0], aabb);
            continue;
        }
        // A leaf may reach into the next cell. The used ones of all rows are looked at in one go.
        int left = (low.x >> index) - 1, bottom = (low.y >> index) - 1, top = high.y >> index;
        uint64_t columns = (uint64_t{2} << ((high.x >> index) - left)) - 1, used = 0;
        for (int y = bottom; y <= top; ++y)
            used |= (level.UsedCells(left, y) & columns) << ((y - bottom) * kColumnsAtOnce);
        for (; used != 0; used &= used - 1) {
            unsigned place = std::countr_zero(used);
            unsigned x = (left + place % kColumnsAtOnce) % kCellsPerSide;
            unsigned y = (bottom + place / kColumnsAtOnce) % kCellsPerSide;
            FindInCell(level.firstLeaves[y * kCellsPerSide + x], aabb);
        }
    }
}

inline void DynamicTree::FindInCell(int firstLeaf, const TreeBounds& aabb) const {
    for (int leaf = firstLeaf; leaf != kNullNode; leaf = m_nodes[leaf].next) {
        const TreeNode& node = m_nodes[leaf];
        if (TreeBounds::TreeTestOverlap(node.tightAabb, aabb) && TreeBounds::TreeTestOverlap(node.fatAabb, aabb))
            m_found.push_back(leaf);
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
