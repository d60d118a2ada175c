#pragma once
#include "core/IntVector2.h"
#include "engine/Core.h"
#include "physics/ScratchList.h"

class SpeculativeRigidbody;

// Finds the bodies that are near a box or a segment.
namespace OrvikDynamicTree {

// Where a segment enters a box.
struct TreeRayCastInput {
    Vector2 p1, p2;
    float maxFraction = 1;  // of the way from p1 to p2
};
struct TreeRayCastOutput {
    Vector2 normal;
    float fraction = 0;
};

// A box, in units; its edges belong to it.
struct TreeBounds {
    Vector2 lowerBound, upperBound;

    bool IsValid() const { return upperBound.x >= lowerBound.x && upperBound.y >= lowerBound.y; }
    Vector2 GetCenter() const { return (lowerBound + upperBound) * 0.5f; }
    Vector2 GetExtents() const { return (upperBound - lowerBound) * 0.5f; }
    float GetPerimeter() const { return 2 * (upperBound.x - lowerBound.x + (upperBound.y - lowerBound.y)); }
    bool Contains(const TreeBounds& a) const {
        return lowerBound.x <= a.lowerBound.x && lowerBound.y <= a.lowerBound.y && a.upperBound.x <= upperBound.x &&
               a.upperBound.y <= upperBound.y;
    }
    TreeBounds Grown(float margin) const {
        return {lowerBound - Vector2(margin, margin), upperBound + Vector2(margin, margin)};
    }
    bool RayCast(TreeRayCastOutput& output, const TreeRayCastInput& input) const;

    static TreeBounds Combine(const TreeBounds& a, const TreeBounds& b) {
        return {Vector2::Min(a.lowerBound, b.lowerBound), Vector2::Max(a.upperBound, b.upperBound)};
    }
    // Without branches: which of the comparisons fails can't be foretold.
    static bool TreeTestOverlap(const TreeBounds& a, const TreeBounds& b) {
        return (a.lowerBound.x <= b.upperBound.x) & (b.lowerBound.x <= a.upperBound.x) &
               (a.lowerBound.y <= b.upperBound.y) & (b.lowerBound.y <= a.upperBound.y);
    }
};

// A balanced binary tree of boxes over the bodies. Its boxes are larger than the bodies and reach far ahead of their
// motion, so that most moves leave the tree as it is. For the same reason it is slow to say what is in a small place:
// that is looked up in a grid, whose answers are then put into the order in which the tree would have given them.
class DynamicTree {
public:
    DynamicTree();

    // The id stays the same until the proxy is destroyed.
    int CreateProxy(const TreeBounds& aabb, SpeculativeRigidbody* rigidbody);
    void DestroyProxy(int proxyId);
    // False for a move that the tree must follow.
    bool MoveWithinFatAABB(int proxyId, const TreeBounds& aabb) {
        MoveInGrid(proxyId, aabb.Grown(kAabbExtension));
        return m_nodes[proxyId].fatAabb.Contains(aabb);
    }
    // The displacement is where the body is expected to go. True when the tree has changed.
    bool MoveProxy(int proxyId, const TreeBounds& aabb, Vector2 displacement);
    // Null for an id that no proxy has.
    SpeculativeRigidbody* GetSpeculativeRigidbody(int proxyId) const {
        return static_cast<size_t>(proxyId) < m_nodes.size() ? m_nodes[proxyId].rigidbody : nullptr;
    }
    const TreeBounds& GetFatAABB(int proxyId) const { return m_nodes[proxyId].fatAabb; }

    // Calls back for each body whose box overlaps the given one, until that answers false. The callback may search and
    // change the tree.
    template <class Callback>
    void Query(const TreeBounds& aabb, Callback&& callback) const {
        Query(aabb, [](SpeculativeRigidbody*) { return true; }, callback);
    }
    // Only for those of which isMeant says so, which is asked about all before the first call.
    template <class Predicate, class Callback>
    void Query(const TreeBounds& aabb, Predicate&& isMeant, Callback&& callback) const {
        Found found{m_found};
        bool isInOrder = Find(aabb);
        size_t end = found.begin;
        for (size_t i = found.begin; i < m_found.size(); ++i)
            if (isMeant(m_nodes[m_found[i]].rigidbody)) m_found[end++] = m_found[i];
        m_found.resize(end);
        if (!isInOrder && end - found.begin > 1) SortAsInTree(std::span(m_found).subspan(found.begin));
        for (size_t i = found.begin; i < end; ++i) {
            SpeculativeRigidbody* rigidbody = m_nodes[m_found[i]].rigidbody;
            if (rigidbody && !callback(rigidbody)) return;
        }
    }
    // Whether there is any such body.
    template <class Predicate>
    bool HasAny(const TreeBounds& aabb, Predicate&& isMeant) const {
        Found found{m_found};
        Find(aabb);
        for (size_t i = found.begin; i < m_found.size(); ++i)
            if (isMeant(m_nodes[m_found[i]].rigidbody)) return true;
        return false;
    }

    // Calls back for the bodies along a segment. The answer is how much of the segment is still of interest: 0 ends
    // the cast, and a negative number changes nothing.
    using RayCastCallback = std::function<float(const TreeRayCastInput& input, SpeculativeRigidbody* rigidbody)>;
    void RayCast(const TreeRayCastInput& input, const RayCastCallback& callback) const;

    // What there is to know of the tree's shape.
    int GetHeight() const { return m_root == kNullNode ? 0 : m_nodes[m_root].height; }
    int ComputeHeight() const { return m_root == kNullNode ? 0 : ComputeHeight(m_root); }
    int GetMaxBalance() const;
    float GetAreaRatio() const;
    // Ends the program when something doesn't fit together.
    void Validate() const;

    // Makes the tree anew; slow.
    void RebuildBottomUp();
    void ShiftOrigin(Vector2 newOrigin);

private:
    static constexpr int kNullNode = -1;
    static constexpr float kAabbExtension = 0.1f;  // the margin, in units

    struct alignas(64) TreeNode {
        TreeBounds fatAabb;                         // of a leaf: with the margin and ahead of the motion
        TreeBounds tightAabb;                       // of a leaf: with the margin alone
        SpeculativeRigidbody* rigidbody = nullptr;  // of a leaf
        int parent = kNullNode;
        int next = kNullNode, previous = kNullNode;  // of the leaves in the same cell, or of the free nodes
        int child1 = kNullNode;
        union {
            int child2 = kNullNode;
            unsigned cell;  // of a leaf, in the grid
        };
        int height = -1;  // 0 for a leaf, -1 for a free node

        bool IsLeaf() const { return child1 == kNullNode; }
    };
    class RayCaster;
    // What a search has found. Nested ones go on behind it.
    struct Found {
        std::vector<int>& leaves;
        size_t begin = leaves.size();
        ~Found() { leaves.resize(begin); }
    };

    int AllocateNode();
    void FreeNode(int node);
    void AddNodes(size_t count);
    void InsertLeaf(int leaf);
    void RemoveLeaf(int leaf);
    int FindSibling(const TreeBounds& aabb) const;
    void ReplaceChild(int parent, int oldChild, int newChild);
    void UpdateFromChildren(int node);
    void RefitFrom(int node);
    int Balance(int node);
    int Raise(int child, int node);
    // Whether what it has found is in the tree's order.
    bool Find(const TreeBounds& aabb) const;
    void FindInTree(int node, const TreeBounds& aabb) const;
    void FindInGrid(const TreeBounds& aabb) const;
    void SortAsInTree(std::span<int> leaves) const;
    uint64_t PathTo(int leaf) const;
    int ComputeHeight(int node) const;
    void ValidateNode(int node) const;

    // The leaves by the place and size of their tight boxes. On each level the cells are twice as wide as on the one
    // below, and a leaf is on the first where it fits into one; its lower left corner tells which. What fits nowhere is
    // in the first cell of the last level. Cells that are far apart share their lists.
    static constexpr int kLevels = 8;
    static constexpr unsigned kCellsPerSide = 256, kCellsPerLevel = kCellsPerSide * kCellsPerSide;
    struct Level {
        std::array<uint64_t, kCellsPerLevel / 64> usedCells{};  // a bit for each
        std::array<int, kCellsPerLevel> firstLeaves;
        int leafCount = 0;

        // The bits of a cell and of those to its right.
        uint64_t UsedCells(unsigned x, unsigned y) const {
            constexpr unsigned kWordsPerRow = kCellsPerSide / 64;
            const uint64_t* row = &usedCells[y % kCellsPerSide * kWordsPerRow];
            unsigned word = x / 64 % kWordsPerRow, next = (word + 1) % kWordsPerRow;
            return row[word] >> x % 64 | row[next] << 1 << (63 - x % 64);
        }
    };
    static unsigned CellOf(const TreeBounds& aabb);
    void FindInCell(int firstLeaf, const TreeBounds& aabb) const;
    void AddToGrid(int leaf, unsigned cell);
    void RemoveFromGrid(int leaf);
    void MoveInGrid(int leaf, const TreeBounds& tightAabb);

    std::vector<TreeNode> m_nodes;
    std::array<std::unique_ptr<Level>, kLevels> m_levels;  // made when they are needed
    unsigned m_usedLevels = 0;                             // a bit for each that has leaves
    mutable std::vector<int> m_found;
    int m_root = kNullNode;
    int m_freeList = kNullNode;
    int m_nodeCount = 0;
};
}  // namespace OrvikDynamicTree
