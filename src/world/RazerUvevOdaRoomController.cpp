/*
 * Lists two scene objects, brokenRedorEduz and floorCover, for the class.
 */
#include "world/RazerUvevOdaRoomController.h"

CLASS(RazerUvevOdaRoomController, Component, brokenRedorEduz, floorCover);

void RazerUvevOdaRoomController::TransformToDestroyedRoom() { NotBuiltYet(); }
