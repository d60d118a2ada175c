#pragma once
#include "core/IntVector2.h"

class PixelCollider;

// For bodies that stop before pits.
namespace PitEdge {
// Whether the side of a collider that goes ahead comes to lie over a pit altogether, while the other one isn't. Offsets
// are pixels; only steps of one pixel cross an edge.
bool IsCrossedBy(const PixelCollider& collider, IntVector2 previousOffset, IntVector2 offset);
}  // namespace PitEdge
