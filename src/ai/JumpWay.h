#pragma once
#include "engine/Core.h"

class AIActor;

// Whether a creature can jump in a direction: nothing stands in its way, and on none of it there is a pit, nor a door
// when it stays in its room.
bool IsJumpWayFree(const AIActor& actor, Vector2 direction, float distance, bool staysInRoom);
