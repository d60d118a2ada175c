/*
 * Casts rays against boxes of the tree, measures its shape, rebuilds it and checks it. Nodes lie
 * in one vector and name each other by index, with kNullNode for none. A height of 0 marks a leaf
 * and -1 a free slot, which is how loops over the whole vector tell them apart.
 */
#include "physics/DynamicTree.h"

namespace OrvikDynamicTree {
// Narrows the span in which the line is inside the box, one axis at a time. Going from x = 0 to 4
// against a box from 1 to 3, near is 0.25 and far 0.75, so it enters at 0.25 with a normal to the
// left.
bool TreeBounds::RayCast(TreeRayCastOutput& output, const TreeRayCastInput& input) const {
    constexpr float kSmallest = 1.401298e-45f;
    float entry = -std::numeric_limits<float>::max(), exit = std::numeric_limits<float>::max();
    Vector2 normal;
    auto cutToSlab = [&](float start, float direction, float lower, float upper, Vector2 axis) {
        // Only a direction of zero is this small; the start alone then decides, without a division
        // by zero.
        if (std::abs(direction) < kSmallest) return start >= lower && start <= upper;
        float near = (lower - start) / direction, far = (upper - start) / direction;
        if (near > far) std::swap(near, far);
        if (near > entry) {
            entry = near;
            normal = direction > 0 ? -axis : axis;
        }
        exit = std::min(exit, far);
        return entry <= exit;
    };
    Vector2 p = input.p1, d = input.p2 - input.p1;
    if (!cutToSlab(p.x, d.x, lowerBound.x, upperBound.x, Vector2::Right())) return false;
    if (!cutToSlab(p.y, d.y, lowerBound.y, upperBound.y, Vector2::Up())) return false;
    // A start inside the box leaves entry negative and so counts as a miss, as does a box behind
    // the start.
    if (entry < 0 || entry > input.maxFraction) return false;
    output = {normal, entry};
    return true;
}

int DynamicTree::ComputeHeight(int node) const {
    const TreeNode& at = m_nodes[node];
    return at.IsLeaf() ? 0 : 1 + std::max(ComputeHeight(at.child1), ComputeHeight(at.child2));
}

int DynamicTree::GetMaxBalance() const {
    int largest = 0;
    for (const TreeNode& node : m_nodes)
        if (node.height > 1)
            largest = std::max(largest, std::abs(m_nodes[node.child2].height - m_nodes[node.child1].height));
    return largest;
}

float DynamicTree::GetAreaRatio() const {
    if (m_root == kNullNode) return 0;
    float total = 0;
    for (const TreeNode& node : m_nodes)
        if (node.height >= 0) total += node.fatAabb.GetPerimeter();
    return total / m_nodes[m_root].fatAabb.GetPerimeter();
}

// Joins the two trees whose common box has the least perimeter until one is left. Leaves keep
// their index; only inner nodes are replaced. Each round compares all pairs, so the time grows
// with the cube of the leaf count.
void DynamicTree::RebuildBottomUp() {
    std::vector<int> tops;  // of the trees that are still apart
    for (int node = 0; node < static_cast<int>(m_nodes.size()); ++node) {
        if (m_nodes[node].height < 0) continue;
        if (m_nodes[node].IsLeaf())
            tops.push_back(node);
        else
            FreeNode(node);
    }
    while (tops.size() > 1) {
        size_t first = 0, second = 1;
        float least = std::numeric_limits<float>::max();
        for (size_t i = 0; i < tops.size(); ++i)
            for (size_t j = i + 1; j < tops.size(); ++j) {
                float cost = TreeBounds::Combine(m_nodes[tops[i]].fatAabb, m_nodes[tops[j]].fatAabb).GetPerimeter();
                if (cost >= least) continue;
                least = cost;
                first = i;
                second = j;
            }
        int parent = AllocateNode();
        m_nodes[parent].child1 = tops[first];
        m_nodes[parent].child2 = tops[second];
        m_nodes[tops[first]].parent = m_nodes[tops[second]].parent = parent;
        UpdateFromChildren(parent);
        // The last entry fills the gap: if A and B of A, B, C are joined, the parent and C remain.
        tops[second] = tops.back();
        tops[first] = parent;
        tops.pop_back();
    }
    m_root = tops.empty() ? kNullNode : tops[0];
    if (m_root != kNullNode) m_nodes[m_root].parent = kNullNode;
}

void DynamicTree::ShiftOrigin(Vector2 newOrigin) {
    for (TreeNode& node : m_nodes) {
        node.fatAabb.lowerBound -= newOrigin;
        node.fatAabb.upperBound -= newOrigin;
    }
}

namespace {
void Assert(bool isTrue) {
    if (!isTrue) Fatal("Failed assert in DynamicTree!");
}
}  // namespace

void DynamicTree::Validate() const {
    if (m_root != kNullNode) {
        Assert(m_nodes[m_root].parent == kNullNode);
        ValidateNode(m_root);
    }
    int freeCount = 0;
    for (int node = m_freeList; node != kNullNode; node = m_nodes[node].next) {
        Assert(m_nodes[node].height == -1);
        ++freeCount;
    }
    Assert(GetHeight() == ComputeHeight());
    // Each slot is either in use or on the free list.
    Assert(m_nodeCount + freeCount == static_cast<int>(m_nodes.size()));
}

void DynamicTree::ValidateNode(int node) const {
    const TreeNode& at = m_nodes[node];
    if (at.IsLeaf()) return Assert(at.height == 0);
    const TreeNode &child1 = m_nodes[at.child1], &child2 = m_nodes[at.child2];
    Assert(child1.parent == node && child2.parent == node);
    Assert(at.height == 1 + std::max(child1.height, child2.height));
    Assert(at.fatAabb.Contains(child1.fatAabb) && at.fatAabb.Contains(child2.fatAabb));
    ValidateNode(at.child1);
    ValidateNode(at.child2);
}
}  // namespace OrvikDynamicTree
