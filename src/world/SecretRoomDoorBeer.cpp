/*
 * Registers SecretRoomDoorBeer as a Component and lists no fields for it.
 */
#include "world/SecretRoomDoorBeer.h"

CLASS(SecretRoomDoorBeer, Component);

void SecretRoomDoorBeer::BreakOpen() { NotBuiltYet(); }
