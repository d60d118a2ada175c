/*
 * Registers the arriving elevator: its animators, sprites, animation names and shakes.
 */
#include "world/ElevatorArrivalController.h"

// This list repeats field names from the header, so a field renamed there must be renamed here
// too.
CLASS(ElevatorArrivalController, DungeonPlaceableBehaviour, elevatorAnimator, floorAnimator, elevatorCollider,
      priorSprites, postSprites, chunker, poofObjects, spawnTransform, elevatorFloor, crumblyBumblyAnimator,
      smokeAnimator, elevatorDescendAnimName, elevatorOpenAnimName, elevatorCloseAnimName, elevatorDepartAnimName,
      arrivalShake, doorOpenShake, doorCloseShake, departureShake);

void ElevatorArrivalController::DoArrival(PlayerController* player, float initialDelay) { NotBuiltYet(); }
void ElevatorArrivalController::ConfigureOnPlacement(RoomHandler* room) { NotBuiltYet(); }
