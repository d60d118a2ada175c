/*
 * Registers the departing elevator: the parts and animations of its ride, and the settings for
 * where it leads.
 */
#include "world/ElevatorDepartureController.h"

#include "dungeon/GlobalDungeonDataValidTilesets.h"

// OverrideTargetFloor is of an enum that the header only declares by its underlying type. Its
// definition comes from the include above.
CLASS(ElevatorDepartureController, DungeonPlaceableBehaviour, elevatorAnimator, ceilingAnimator, facewallAnimator,
      floorAnimator, priorSprites, postSprites, chunker, spawnTransform, elevatorFloor, crumblyBumblyAnimator,
      smokeAnimator, elevatorDescendAnimName, elevatorOpenAnimName, elevatorCloseAnimName, elevatorDepartAnimName,
      arrivalShake, doorOpenShake, doorCloseShake, departureShake, ReturnToFoyerWithNewInstance,
      UsesOverrideTargetFloor, OverrideTargetFloor);

void ElevatorDepartureController::DoRenturnMainMenu() { NotBuiltYet(); }
void ElevatorDepartureController::NetReturnMain() { NotBuiltYet(); }
void ElevatorDepartureController::ConfigureOnPlacement(RoomHandler* room) { NotBuiltYet(); }
