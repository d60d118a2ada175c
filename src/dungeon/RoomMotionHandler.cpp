/*
 * Names RoomMotionHandler as a Component to CLASS; both methods just call NotBuiltYet.
 */
#include "dungeon/RoomMotionHandler.h"

CLASS(RoomMotionHandler, Component, c_roomSpeed);

void RoomMotionHandler::Initialize(RoomHandler* room) { NotBuiltYet(); }
void RoomMotionHandler::TriggerMoveTo(IntVector2 targetPosition) { NotBuiltYet(); }
