/*
 * Steers a body from node to node by giving it a target in pixels and a speed, and reacts when the
 * body reports its arrival. PathTargetReached advances the index, announces the node and then
 * heads on, rests for a delay that EachFrame counts down, or stops at the end of the path. The
 * current index names the node being approached, not the one left behind, and the delta of 1 or -1
 * gives the direction. Path and RoomHandler must be set before WhenStarted runs, since node
 * positions are relative to the room.
 */
#include "world/carts/PathMover.h"

#include "core/OrvikMathCollege.h"
#include "core/Vector2Extensions.h"
#include "dungeon/cells/CellArea.h"
#include "dungeon/prototypes/SerializedPath.h"
#include "dungeon/rooms/RoomHandler.h"
#include "dungeon/rooms/RuntimePrototypeRoomData.h"
#include "engine/math/Mathf.h"
#include "physics/PhysicsEngine.h"
#include "physics/SpeculativeRigidbody.h"
#include "text/TalkDoerLite.h"

CLASS(PathMover, OrvikBehaviour, Paused, OriginalPathSpeed, AdditionalNodeDelay, nodeOffset, Path, PathStartNode,
      IsUsingAlternateTargets, ForceCornerDelayHack);

using WrapMode = SerializedPathWrapMode;

void PathMover::WhenStarted() {
    if (!Path) {
        GameObject::Destroy(this);
        return;
    }
    if (Path->overrideSpeed != -1) SetPathSpeed(Path->overrideSpeed);
    specRigidbody()->OnPathTargetReached.Add<&PathMover::PathTargetReached>(this);
    // Set after the speed, because an override of the opposite sign makes HandleDirectionFlip move
    // the index.
    m_currentIndex = PathStartNode;
    if (talkDoer()) {  // walks when its state machine says so
        Paused = true;
        PathToNextNode();
    } else {
        WarpToStart();
    }
}

void PathMover::EachFrame() {
    // Written each frame so that Paused takes hold under way. A rest goes on counting down during
    // a pause.
    specRigidbody()->PathSpeed = Paused ? 0 : AbsPathSpeed();
    if (m_rest <= 0) return;
    m_rest -= Time::DeltaTime();
    if (m_rest <= 0) PathToNextNode();
}

// --- Nodes ---

int PathMover::NodeCount() const { return static_cast<int>(Path->nodes.size()); }
// Twice the count keeps the sum from going negative, even for an offset of -2 on a path of one
// node: 0 + 2 - 2 = 0. With four nodes, index 0 and offset -1 give 7 % 4 = 3.
int PathMover::WrappedIndex(int offset) const { return (m_currentIndex + 2 * NodeCount() + offset) % NodeCount(); }

// At the end of a path that is walked once, the last one remains the target.
const SerializedPathNode& PathMover::NodeAt(int index) const {
    return Path->nodes[Mathf::Clamp(index, 0, NodeCount() - 1)];
}
IntVector2 PathMover::CellOf(int index) const { return NodeAt(index).position; }

bool PathMover::IsRerouted(const SerializedPathNode& node) const {
    return IsUsingAlternateTargets && node.UsesAlternateTarget;
}

SerializedPath* PathMover::GetRoomPath(const ::RoomHandler* room, int pathIndex) {
    return room->area->runtimePrototypeData->paths[pathIndex];
}

Vector2 PathMover::ToWorld(Vector2 roomPosition) const {
    return RoomHandler->area->basePosition.ToVector2() + roomPosition + nodeOffset;
}
Vector2 PathMover::GetPositionOfNode(int nodeIndex) const { return ToWorld(NodeAt(nodeIndex).RoomPosition()); }
Vector2 PathMover::GetPreviousSourcePosition() const {
    return GetPositionOfNode(WrappedIndex(-2 * m_currentIndexDelta));
}
Vector2 PathMover::GetNextTargetPosition() const { return ToWorld(GetNextTargetRoomPosition()); }

// Looks ahead without changing the index or the path. With four nodes and index 3 going forwards,
// PingPong yields node 2, Loop node 0, and Once node 3 again through the clamp in NodeAt.
Vector2 PathMover::GetNextTargetRoomPosition() const {
    const SerializedPathNode& node = NodeAt(m_currentIndex);
    if (IsRerouted(node))
        return GetRoomPath(RoomHandler, node.AlternateTargetPathIndex)
            ->nodes[node.AlternateTargetNodeIndex]
            .RoomPosition();
    int next = m_currentIndex + m_currentIndexDelta;
    if (Path->wrapMode == WrapMode::PingPong && (next < 0 || next >= NodeCount()))
        next = m_currentIndex - m_currentIndexDelta;
    else if (Path->wrapMode == WrapMode::Loop || next < 0)
        next = WrappedIndex(m_currentIndexDelta);
    return NodeAt(next).RoomPosition();
}

// --- Lengths ---

float PathMover::SegmentLength(int index) const {
    return Vector2::Distance(NodeAt(index).RoomPosition(), NodeAt((index + 1) % NodeCount()).RoomPosition());
}

float PathMover::GetTotalPathLength() const {
    float length = 0;
    int segments = Path->wrapMode == WrapMode::Loop ? NodeCount() : NodeCount() - 1;
    for (int i = 0; i < segments; ++i) length += SegmentLength(i);
    return length;
}

float PathMover::GetParametrizedPathPosition() const {
    // The node from which the present segment is measured. Take a path walked once with nodes at
    // 0, 4 and 10 on a line, target index 2 and the body at 7: last is 1, the lengths 3 and 4 add
    // up to 7, and the result is 0.7.
    int last = m_pathSpeed < 0 ? m_currentIndex : m_currentIndex == 0 ? NodeCount() - 1 : m_currentIndex - 1;
    float length = Vector2::Distance(GetPositionOfNode(last), specRigidbody()->Position().UnitPosition());
    for (int i = 0; i < last; ++i) length += SegmentLength(i);
    return length / GetTotalPathLength();
}

// --- Motion ---

void PathMover::PathToNextNode() {
    SpeculativeRigidbody* body = specRigidbody();
    // Ends a pending rest, so that a forced departure is not followed by a second one.
    m_rest = 0;
    body->PathMode = true;
    body->PathTarget = PhysicsEngine::UnitToPixel(GetCurrentTargetPosition());
    body->PathSpeed = Paused ? 0 : AbsPathSpeed();
}

void PathMover::Rest() {
    specRigidbody()->PathMode = false;
    specRigidbody()->Velocity = {};
}

void PathMover::PathTargetReached() {
    constexpr float kClose = 0.1f;
    if (ForceCornerDelayHack &&
        Vector2::Distance(specRigidbody()->Position().UnitPosition(), GetCurrentTargetPosition()) > kClose) {
        specRigidbody()->Velocity = {};
        return;
    }
    // Read now, because UpdatePathIndex changes the index and perhaps the Path.
    float delay = NodeAt(m_currentIndex).delayTime;
    IntVector2 previous = CellOf(WrappedIndex(-1)), current = CellOf(m_currentIndex);
    bool hasNextNode = UpdatePathIndex();
    if (!OnNodeReached.IsEmpty()) {
        auto isZero = [](Vector2 v) { return v.SqrMagnitude() < 1e-10f; };
        Vector2 toNext = hasNextNode ? (CellOf(m_currentIndex) - current).ToVector2() : Vector2();
        // With no motion recorded yet, the step from the preceding node stands in. A zero step is
        // not stored below, so two nodes in one cell do not erase the last direction.
        if (isZero(prevMotionVec)) prevMotionVec = (current - previous).ToVector2();
        OnNodeReached(prevMotionVec, toNext, hasNextNode);
        if (!isZero(toNext)) prevMotionVec = toNext;
    }
    if (!hasNextNode) {
        Rest();
    } else if (float wait = delay + AdditionalNodeDelay; wait != 0) {
        Rest();
        m_rest = wait;
    } else {
        PathToNextNode();
    }
}

// Whether there is a next node.
bool PathMover::UpdatePathIndex() {
    // A copy, as Path is replaced before the node's second index is read. The delta is kept, so
    // the new path is followed in the same direction of indices.
    if (const SerializedPathNode node = NodeAt(m_currentIndex); IsRerouted(node)) {
        Path = GetRoomPath(RoomHandler, node.AlternateTargetPathIndex);
        m_currentIndex = node.AlternateTargetNodeIndex;
        return true;
    }
    switch (Path->wrapMode) {
        case WrapMode::PingPong:
            if (m_currentIndex == 0)
                m_currentIndexDelta = 1;
            else if (m_currentIndex == NodeCount() - 1)
                m_currentIndexDelta = -1;
            m_currentIndex += m_currentIndexDelta;
            return true;
        case WrapMode::Loop: m_currentIndex = WrappedIndex(m_currentIndexDelta); return true;
        case WrapMode::Once:
            // At the end the index stays one outside the path, and NodeAt clamps it.
            m_currentIndex += m_currentIndexDelta;
            return m_currentIndex >= 0 && m_currentIndex < NodeCount();
    }
    Log::Error("Unsupported path type {0}", ToText(Path->wrapMode));
    return false;
}

void PathMover::SetPathSpeed(float speed) {
    bool turns = Mathf::Sign(speed) != Mathf::Sign(m_pathSpeed);
    m_pathSpeed = speed;
    if (turns) HandleDirectionFlip();
}

// Sends the body back to the node that it came from: on the way from 1 to 2, the index becomes 1
// and the delta -1. In PingPong, a step that would leave the path turns the delta back again.
void PathMover::HandleDirectionFlip() {
    if (!Path) return;
    m_currentIndexDelta = -m_currentIndexDelta;
    if (Path->wrapMode == WrapMode::PingPong) {
        int next = m_currentIndex + m_currentIndexDelta;
        if (next < 0 || next >= NodeCount()) m_currentIndexDelta = -m_currentIndexDelta;
        m_currentIndex += m_currentIndexDelta;
    } else {
        m_currentIndex = WrappedIndex(m_currentIndexDelta);
    }
    PathToNextNode();
}

// --- Warps ---

void PathMover::PlaceAt(Vector2 position) {
    transform()->SetPosition(position);
    specRigidbody()->Reinitialize();
}

void PathMover::WarpToStart() {
    m_currentIndex = PathStartNode;
    PlaceAt(GetCurrentTargetPosition());
    // Treats the start as a node just reached, so its delay applies and the next node becomes the
    // target.
    PathTargetReached();
}

void PathMover::WarpToNearestPoint(Vector2 targetPoint) {
    constexpr float kPush = 1;
    float nearest = std::numeric_limits<float>::max();
    Vector2 place;
    auto examine = [&](int from, int to) {
        Vector2 begin = GetPositionOfNode(from), end = GetPositionOfNode(to);
        Vector2 point = OrvikMathCollege::ClosestPointOnLineSegment(targetPoint, begin, end);
        float distance = Vector2::Distance(point, targetPoint);
        if (distance >= nearest) return;
        nearest = distance;
        m_currentIndex = to;
        Vector2 farther = Vector2::Distance(point, begin) > Vector2::Distance(point, end) ? begin : end;
        // A place too near the target is shifted along the segment towards its farther end, if
        // that end is over a unit away. On a segment from x 0 to 10, a target at (3, 0.5) gives x
        // 3 at distance 0.5, so the place becomes x 4.
        bool isPushed = distance < kPush && Vector2::Distance(point, farther) > kPush;
        place = isPushed ? point + (farther - point).Normalized() * kPush : point;
    };
    for (int i = 1; i < NodeCount(); ++i) examine(i - 1, i);
    if (Path->wrapMode == WrapMode::Loop) examine(NodeCount() - 1, 0);
    if (nearest == std::numeric_limits<float>::max()) return;  // a path of a single node
    PlaceAt(place);
    PathToNextNode();
}
