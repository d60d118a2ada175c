/*
 * Keeps a binary tree of boxes in balance while bodies come, move and go, and searches it by box
 * or segment. A proxy is a leaf whose id is its index in m_nodes; inner nodes come from the same
 * array and free list. Putting a leaf in or taking it out changes the boxes above it, so the walk
 * up to the root then renews heights and boxes and rotates where needed. Leaves are also kept in a
 * grid by their tight boxes, and small searches go there instead.
 */
#include "physics/DynamicTree.h"

#include "engine/math/Mathf.h"

namespace OrvikDynamicTree {
namespace {
constexpr size_t kFirstCapacity = 16;
constexpr float kAabbMultiplier = 2;  // of the expected displacement
}  // namespace

DynamicTree::DynamicTree() { AddNodes(kFirstCapacity); }

// Overwrites the head of the free list, so it may only be called while that list is empty. The
// last new node keeps its default next, which ends the list.
void DynamicTree::AddNodes(size_t count) {
    int first = static_cast<int>(m_nodes.size());
    m_nodes.resize(first + count);
    for (size_t i = first; i + 1 < m_nodes.size(); ++i) m_nodes[i].next = static_cast<int>(i) + 1;
    m_freeList = first;
}

// May grow m_nodes and so move every node: references into it must not be held across this call.
// Growth doubles the array, which the constructor has made non-empty.
int DynamicTree::AllocateNode() {
    if (m_freeList == kNullNode) AddNodes(m_nodes.size());
    int node = m_freeList;
    m_freeList = m_nodes[node].next;
    m_nodes[node] = {};
    m_nodes[node].height = 0;
    ++m_nodeCount;
    return node;
}

// The reset also clears the rigidbody, by which Query skips a body that a callback has destroyed.
void DynamicTree::FreeNode(int node) {
    m_nodes[node] = {};
    m_nodes[node].next = m_freeList;
    m_freeList = node;
    --m_nodeCount;
}

int DynamicTree::CreateProxy(const TreeBounds& aabb, SpeculativeRigidbody* rigidbody) {
    int proxyId = AllocateNode();
    TreeNode& leaf = m_nodes[proxyId];
    leaf.fatAabb = leaf.tightAabb = aabb.Grown(kAabbExtension);
    leaf.rigidbody = rigidbody;
    AddToGrid(proxyId, CellOf(leaf.tightAabb));
    InsertLeaf(proxyId);
    return proxyId;
}

void DynamicTree::DestroyProxy(int proxyId) {
    // Must come before FreeNode, which overwrites the links and the cell by which the grid finds
    // the leaf.
    RemoveFromGrid(proxyId);
    RemoveLeaf(proxyId);
    FreeNode(proxyId);
}

bool DynamicTree::MoveProxy(int proxyId, const TreeBounds& aabb, Vector2 displacement) {
    if (proxyId < 0 || proxyId >= static_cast<int>(m_nodes.size())) return false;
    // Even when the tree can stay as it is, this has already stored the new tight box and moved
    // the leaf in the grid.
    if (MoveWithinFatAABB(proxyId, aabb)) return false;

    RemoveLeaf(proxyId);
    TreeNode& leaf = m_nodes[proxyId];
    leaf.fatAabb = leaf.tightAabb;
    // The box is stretched only towards the motion: a displacement of (0.5, -0.25) adds 1 to the
    // upper x and takes 0.5 from the lower y.
    Vector2 ahead = displacement * kAabbMultiplier;
    leaf.fatAabb.lowerBound += Vector2::Min(ahead, Vector2::Zero());
    leaf.fatAabb.upperBound += Vector2::Max(ahead, Vector2::Zero());
    InsertLeaf(proxyId);
    return true;
}

void DynamicTree::InsertLeaf(int leaf) {
    if (m_root == kNullNode) {
        m_root = leaf;
        m_nodes[leaf].parent = kNullNode;
        return;
    }
    int sibling = FindSibling(m_nodes[leaf].fatAabb);
    int parent = AllocateNode();
    m_nodes[parent].child1 = sibling;
    m_nodes[parent].child2 = leaf;
    // Needs the sibling's old parent, so it runs before that is overwritten. If the sibling was
    // the root, the new parent becomes the root.
    ReplaceChild(m_nodes[sibling].parent, sibling, parent);
    m_nodes[sibling].parent = m_nodes[leaf].parent = parent;
    // Balance goes by the stored height, so it has to be right before the walk starts. A leaf
    // paired with a sibling of height 2 gives a parent of height 3, which is rotated at once.
    UpdateFromChildren(parent);
    RefitFrom(parent);
}

// Descends to where the leaf makes the boxes grow least.
int DynamicTree::FindSibling(const TreeBounds& aabb) const {
    int at = m_root;
    while (!m_nodes[at].IsLeaf()) {
        const TreeNode& node = m_nodes[at];
        float combined = TreeBounds::Combine(node.fatAabb, aabb).GetPerimeter();
        float cost = 2 * combined;
        // What this node's own box would grow by is paid by either child, since the leaf would
        // pass through here.
        float inheritance = 2 * (combined - node.fatAabb.GetPerimeter());
        auto costOf = [&](int index) {
            const TreeNode& child = m_nodes[index];
            float perimeter = TreeBounds::Combine(aabb, child.fatAabb).GetPerimeter();
            return (child.IsLeaf() ? perimeter : perimeter - child.fatAabb.GetPerimeter()) + inheritance;
        };
        float cost1 = costOf(node.child1), cost2 = costOf(node.child2);
        // Stopping at an inner node pairs the leaf with that whole subtree. Take unit boxes at x 0
        // and 1 under one node, and a new one at x 10: pairing here costs 2 * 24 = 48, the
        // children 24 + 36 = 60 and 22 + 36 = 58, so it stops.
        if (cost < cost1 && cost < cost2) break;
        at = cost1 < cost2 ? node.child1 : node.child2;
    }
    return at;
}

void DynamicTree::RemoveLeaf(int leaf) {
    if (leaf == m_root) {
        m_root = kNullNode;
        return;
    }
    int parent = m_nodes[leaf].parent, grandparent = m_nodes[parent].parent;
    // An inner node has two children, so without the leaf its parent is needless: the sibling
    // moves up into its place.
    int sibling = m_nodes[parent].child1 == leaf ? m_nodes[parent].child2 : m_nodes[parent].child1;
    ReplaceChild(grandparent, parent, sibling);
    m_nodes[sibling].parent = grandparent;
    FreeNode(parent);
    RefitFrom(grandparent);
}

void DynamicTree::ReplaceChild(int parent, int oldChild, int newChild) {
    m_nodes[newChild].parent = parent;
    if (parent == kNullNode)
        m_root = newChild;
    else if (m_nodes[parent].child1 == oldChild)
        m_nodes[parent].child1 = newChild;
    else
        m_nodes[parent].child2 = newChild;
}

void DynamicTree::UpdateFromChildren(int node) {
    const TreeNode &child1 = m_nodes[m_nodes[node].child1], &child2 = m_nodes[m_nodes[node].child2];
    m_nodes[node].height = 1 + std::max(child1.height, child2.height);
    m_nodes[node].fatAabb = TreeBounds::Combine(child1.fatAabb, child2.fatAabb);
}

void DynamicTree::RefitFrom(int node) {
    while (node != kNullNode) {
        // A rotation puts another node here, and the walk must go on from that one.
        node = Balance(node);
        UpdateFromChildren(node);
        node = m_nodes[node].parent;
    }
}

// Gives the node that is at its place afterwards.
int DynamicTree::Balance(int node) {
    // Below height 2 both children are leaves. A child raised further down is at least two higher
    // than its sibling, so it has children of its own to give.
    if (m_nodes[node].height < 2) return node;
    int child1 = m_nodes[node].child1, child2 = m_nodes[node].child2;
    int balance = m_nodes[child2].height - m_nodes[child1].height;
    if (balance > 1) return Raise(child2, node);
    if (balance < -1) return Raise(child1, node);
    return node;
}

// The child takes its parent's place, and keeps the higher one of its own children.
int DynamicTree::Raise(int child, int node) {
    TreeNode& risen = m_nodes[child];
    int kept = risen.child2, given = risen.child1;
    if (m_nodes[given].height > m_nodes[kept].height) std::swap(kept, given);
    ReplaceChild(m_nodes[node].parent, node, child);
    ReplaceChild(node, child, given);
    risen.child1 = node;
    risen.child2 = kept;
    m_nodes[node].parent = child;
    // The lowered node comes first, as the risen one is computed from it. With a sibling of height
    // 0, given 0 and kept 1, the node drops from 3 to 1 and the child stays at 2.
    UpdateFromChildren(node);
    UpdateFromChildren(child);
    return child;
}

bool DynamicTree::Find(const TreeBounds& aabb) const {
    // FindInGrid packs its cells into eight columns and rows, so this limit can't be raised
    // freely. Four units touch at most four of the smallest cells, plus one before them.
    constexpr float kSmallSize = 4;
    Vector2 size = aabb.upperBound - aabb.lowerBound;
    bool isSmall = size.x <= kSmallSize && size.y <= kSmallSize;
    if (isSmall)
        FindInGrid(aabb);
    else if (m_root != kNullNode)
        FindInTree(m_root, aabb);
    return !isSmall;
}

void DynamicTree::FindInTree(int node, const TreeBounds& aabb) const {
    const TreeNode& at = m_nodes[node];
    if (!TreeBounds::TreeTestOverlap(at.fatAabb, aabb)) return;
    if (at.IsLeaf()) {
        if (TreeBounds::TreeTestOverlap(at.tightAabb, aabb)) m_found.push_back(node);
        return;
    }
    // The second child goes first; PathTo relies on the same order when grid results are sorted.
    FindInTree(at.child2, aabb);
    FindInTree(at.child1, aabb);
}

// One cast: what is left of the segment, and the box around that.
class DynamicTree::RayCaster {
public:
    RayCaster(const DynamicTree& tree, const TreeRayCastInput& input, const RayCastCallback& callback)
        : m_tree(tree), m_input(input), m_callback(callback) {
        Vector2 direction = (input.p2 - input.p1).Normalized();
        m_across = {-direction.y, direction.x};
        UpdateBounds();
    }

    // False ends the cast.
    bool Visit(int node) {
        const TreeNode& at = m_tree.m_nodes[node];
        // The bounds of a slanting segment cover much that it never comes near, hence the second
        // test. Leaves are judged by their fat boxes, so a body may be reported though the segment
        // misses it.
        if (!TreeBounds::TreeTestOverlap(at.fatAabb, m_bounds) || IsBeside(at.fatAabb)) return true;
        if (!at.IsLeaf()) {
            // Read beforehand, so that the node reference isn't used again once callbacks have
            // run.
            int next = at.child1;
            return Visit(at.child2) && Visit(next);
        }
        float fraction = m_callback(m_input, at.rigidbody);
        if (fraction > 0) {
            // Taken as it is: on a segment from (0, 0) to (10, 0), 0.3 drops all boxes beyond x =
            // 3, and a later, larger answer lengthens the cast again.
            m_input.maxFraction = fraction;
            UpdateBounds();
        }
        return fraction != 0;
    }

private:
    void UpdateBounds() {
        Vector2 end = m_input.p1 + (m_input.p2 - m_input.p1) * m_input.maxFraction;
        m_bounds = {Vector2::Min(m_input.p1, end), Vector2::Max(m_input.p1, end)};
    }
    bool IsBeside(const TreeBounds& aabb) const {
        Vector2 extents = aabb.GetExtents();
        // Half the box's width as seen across the segment. For a segment along x from the origin,
        // a box with centre (5, 3) and extents (1, 1) has reach 1 and distance 3, so it is beside;
        // one that just touches isn't.
        float reach = std::abs(m_across.x) * extents.x + std::abs(m_across.y) * extents.y;
        return std::abs(Vector2::Dot(m_across, m_input.p1 - aabb.GetCenter())) > reach;
    }

    const DynamicTree& m_tree;
    TreeRayCastInput m_input;
    const RayCastCallback& m_callback;
    Vector2 m_across;
    TreeBounds m_bounds;
};

void DynamicTree::RayCast(const TreeRayCastInput& input, const RayCastCallback& callback) const {
    // A segment without length has no direction to take the perpendicular from, so it meets
    // nobody.
    if (m_root != kNullNode && (input.p2 - input.p1).SqrMagnitude() > 0)
        RayCaster(*this, input, callback).Visit(m_root);
}
}  // namespace OrvikDynamicTree
