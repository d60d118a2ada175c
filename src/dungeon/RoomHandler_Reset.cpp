/*
 * Both methods take their call straight to NotBuiltYet and touch no room state.
 */
#include "dungeon/RoomHandler.h"

void RoomHandler::ResetPredefinedRoomLikeDarkSouls() { NotBuiltYet(); }
void RoomHandler::AddDarkSoulsRoomResetDependency(RoomHandler* room) { NotBuiltYet(); }
