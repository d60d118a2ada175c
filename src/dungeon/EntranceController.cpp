/*
 * Declares a placeable behaviour to the engine's class info, with four wall clearance numbers and
 * a spawn transform.
 */
#include "dungeon/EntranceController.h"

CLASS(EntranceController, DungeonPlaceableBehaviour, wallClearanceXStart, wallClearanceYStart, wallClearanceWidth,
      wallClearanceHeight, spawnTransform);

void EntranceController::ConfigureOnPlacement(RoomHandler* room) { NotBuiltYet(); }
