#pragma once
#include "core/IntVector2.h"
#include "core/ObjectPool.h"
#include "physics/CastResult.h"

// How far a collider gets on its way along a number of pixels.
struct LinearCastResult : CastResult {
    float TimeUsed = 0;                         // the share of the move up to and with the step that is blocked
    bool CollidedX = false, CollidedY = false;  // the axis of that step
    IntVector2 NewPixelsToMove;                 // before that step; the whole way when nothing blocks it
    bool Overlap = false;                       // the colliders overlapped before the move

    static ObjectPool<LinearCastResult> Pool;
    static void Cleanup(LinearCastResult& result) { result = {}; }
};
