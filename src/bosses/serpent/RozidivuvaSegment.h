#pragma once
#include "core/OrvikBehaviour.h"
#include "core/PooledLinkedList.h"

// A part of the snake. All follow the way that the head has gone.
class RozidivuvaSegment : public OrvikBehaviour {
public:
    Ref<Transform> center;
    float attachRadius = 0;  // neighbours keep the sum of theirs apart

    Ref<RozidivuvaSegment> next;      // towards the tail
    Ref<RozidivuvaSegment> previous;  // towards the head
    float PathDist = 0;               // from the head, along the way

    virtual void UpdatePosition(const PooledLinkedList<Vector2>& path, const PooledLinkedListNode<Vector2>* pathNode,
                                float totalPathDist, float thisNodeDist) {}
};
