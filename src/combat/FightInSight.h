#pragma once
#include "engine/math/Rect.h"

// What lies over the picture gives way to what one must see to live.
namespace FightInSight {
// Whether the hero walks about in this part of the world.
bool HasHero(const Rect& place);
// Whether the hero is in this part of the world, or a shot at him.
bool IsIn(const Rect& place);
}  // namespace FightInSight
