#pragma once
#include "engine/Core.h"

class PixelCollider;

// Where something met a collider.
struct CastResult {
    Vector2 Contact;
    Vector2 Normal;  // from the other collider towards the mover, or the ray's origin
    Ref<PixelCollider> MyPixelCollider;
    Ref<PixelCollider> OtherPixelCollider;
};
