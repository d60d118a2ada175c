/*
 * Registers the decal class, its base and the two settings of its room limit, which keep their
 * defaults from the header.
 */
#include "world/DecalObject.h"

CLASS(DecalObject, EphemeralObject, IsRoomLimited, MaxNumberInRoom);

void DecalObject::ClearPerLevelData() { NotBuiltYet(); }
void DecalObject::WhenStarted() { NotBuiltYet(); }
void DecalObject::WhenDestroyed() { NotBuiltYet(); }
