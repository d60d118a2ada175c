/*
 * Pairs a collider and its body with three progress flags; a new entry starts with FirstFrame set,
 * and Reset clears all three.
 */
#pragma once
#include "engine/Core.h"

class PixelCollider;
class SpeculativeRigidbody;

// Something that is inside a trigger.
struct TriggerCollisionData {
    Ref<::PixelCollider> PixelCollider;
    Ref<SpeculativeRigidbody> SpecRigidbody;
    bool FirstFrame = true;
    bool ContinuedCollision = false;
    bool Notified = false;

    void Reset() { FirstFrame = ContinuedCollision = Notified = false; }
};
