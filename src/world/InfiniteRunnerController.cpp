/*
 * Registers the behaviour, which lists no fields of its own.
 */
#include "world/InfiniteRunnerController.h"

CLASS(InfiniteRunnerController, OrvikBehaviour);

void InfiniteRunnerController::StartQuest() { NotBuiltYet(); }
void InfiniteRunnerController::ConfigureOnPlacement(RoomHandler* room) { NotBuiltYet(); }
