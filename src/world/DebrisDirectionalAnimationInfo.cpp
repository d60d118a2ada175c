/*
 * Lists the four fall animations, one for each direction, and their lookup by vector.
 */
#include "world/DebrisDirectionalAnimationInfo.h"

#include "engine/Core.h"

RECORD(DebrisDirectionalAnimationInfo, fallUp, fallRight, fallDown, fallLeft);

// Returns a reference, so the string behind it must outlive the call; a local one would dangle.
const std::string& DebrisDirectionalAnimationInfo::GetAnimationForVector(Vector2 dir) const {
    return NotBuiltYet::Empty<std::string>();
}
