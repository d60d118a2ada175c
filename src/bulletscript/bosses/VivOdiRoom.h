#pragma once
#include "bulletscript/bosses/PatternRoom.h"

class VivOdiController;

// What the dragon's patterns have in common.
namespace VivOdiRoom {
// Null where something else fires the pattern.
VivOdiController* DragonOf(const Orvik::BulletScript::Bullet& pattern);

// Sways between both sides at once smoothly and evenly, beginning in the middle. The period counts sways a second.
float Wiggle(int tick, float magnitude, float period);
}  // namespace VivOdiRoom
