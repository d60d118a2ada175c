#pragma once
#include "core/IntVector2.h"
#include "core/OrvikBehaviour.h"

class RoomHandler;
class SerializedPath;
struct SerializedPathNode;

// Moves its object's body along a path of the room, back and forth, in a loop or once.
class PathMover : public OrvikBehaviour {
public:
    bool Paused = false;
    float OriginalPathSpeed = 1;  // units a second
    float AdditionalNodeDelay = 0;
    Vector2 nodeOffset;
    Ref<SerializedPath> Path;
    Ref<::RoomHandler> RoomHandler;
    int PathStartNode = 0;
    bool IsUsingAlternateTargets = false;  // switches to other paths where nodes have them
    bool ForceCornerDelayHack = false;     // a node counts only when the body is really there

    Event<void(Vector2 fromPrevious, Vector2 toNext, bool hasNextNode)> OnNodeReached;

    static SerializedPath* GetRoomPath(const ::RoomHandler* room, int pathIndex);

    // Negative for backwards.
    float PathSpeed() const { return m_pathSpeed; }
    float AbsPathSpeed() const { return std::abs(m_pathSpeed); }
    void SetPathSpeed(float speed);

    void WarpToStart();
    // A unit away from where the path would turn.
    void WarpToNearestPoint(Vector2 targetPoint);
    void ForcePathToNextNode() { PathToNextNode(); }

    // The node that it goes to, and the one that it comes from.
    int CurrentIndex() const { return m_currentIndex; }
    int PreviousIndex() const { return WrappedIndex(-m_currentIndexDelta); }
    Vector2 GetPositionOfNode(int nodeIndex) const;
    Vector2 GetCurrentTargetPosition() const { return GetPositionOfNode(m_currentIndex); }
    Vector2 GetPreviousTargetPosition() const { return GetPositionOfNode(PreviousIndex()); }
    Vector2 GetPreviousSourcePosition() const;  // before that one
    Vector2 GetNextTargetPosition() const;
    Vector2 GetNextTargetRoomPosition() const;

    float GetTotalPathLength() const;
    // Where it is on its way, from 0 to 1.
    float GetParametrizedPathPosition() const;

    void WhenCreated() override { m_pathSpeed = OriginalPathSpeed; }
    void WhenStarted() override;
    void EachFrame() override;

private:
    int NodeCount() const;
    int WrappedIndex(int offset) const;
    const SerializedPathNode& NodeAt(int index) const;
    IntVector2 CellOf(int index) const;
    bool IsRerouted(const SerializedPathNode& node) const;
    float SegmentLength(int index) const;  // to the node after it
    Vector2 ToWorld(Vector2 roomPosition) const;

    void PlaceAt(Vector2 position);
    void PathToNextNode();
    void PathTargetReached();
    void Rest();
    bool UpdatePathIndex();
    void HandleDirectionFlip();

    float m_pathSpeed = 1;
    float m_rest = 0;       // seconds at a node; its room may sleep meanwhile
    Vector2 prevMotionVec;  // between the last two nodes, in cells
    int m_currentIndex = 0;
    int m_currentIndexDelta = 1;
};
