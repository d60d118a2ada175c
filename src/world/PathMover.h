#pragma once
#include "core/OrvikBehaviour.h"

class RoomHandler;
class SerializedPath;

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
    bool ForceCornerDelayHack = false;

    Event<void(Vector2 fromPrevious, Vector2 toNext, bool hasNextNode)> OnNodeReached;

    // Negative for backwards.
    float PathSpeed() const { return m_pathSpeed; }
    void SetPathSpeed(float speed);

    // The node that it goes to, and the one that it comes from.
    int CurrentIndex() const { return m_currentIndex; }
    int PreviousIndex() const;
    Vector2 GetPositionOfNode(int nodeIndex) const;
    Vector2 GetCurrentTargetPosition() const;
    Vector2 GetPreviousTargetPosition() const;
    Vector2 GetPreviousSourcePosition() const;  // before that one
    Vector2 GetNextTargetPosition() const;

private:
    float m_pathSpeed = 1;
    int m_currentIndex = 0;
};
