/*
 * Answers GetInteractKeyType() with Do for any warp, whatever its two ladder flags say. The
 * cooldown, the distance, the range events and Interact() go to NotBuiltYet(), and no argument is
 * read on the way.
 */
#include "world/UsableBasicWarp.h"

#include "input/InputFunctionInteractKeyType.h"

CLASS(UsableBasicWarp, OrvikBehaviour, IsRatTrapdoorLadder, IsHelicopterLadder);

Routine UsableBasicWarp::HandleWarpCooldown(Ref<PlayerController> player) { return NotBuiltYet(); }
float UsableBasicWarp::GetDistanceToPoint(Vector2 point) { return NotBuiltYet(); }
void UsableBasicWarp::OnEnteredRange(PlayerController* interactor) { NotBuiltYet(); }
void UsableBasicWarp::OnExitRange(PlayerController* interactor) { NotBuiltYet(); }
void UsableBasicWarp::Interact(PlayerController* interactor) { NotBuiltYet(); }
InputFunctionInteractKeyType UsableBasicWarp::GetInteractKeyType() { return InputFunctionInteractKeyType::Do; }
