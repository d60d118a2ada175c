/*
 * Gives CLASS the settings of MineCartController for its movement, rider, animations, knockback
 * and sparks, and holds the definitions of its methods. GetInteractKeyType answers Do, whether or
 * not somebody sits in the cart; the others go to NotBuiltYet.
 */
#include "world/MineCartController.h"

#include "input/InputFunctionInteractKeyType.h"

// The occupation, the path numbers and the two record fields change with the run of the game and
// aren't named here, nor are NetObjectId and NetRoom.
CLASS(MineCartController, DungeonPlaceableBehaviour, ForceActive, IsOnlyPlayerMinecart, AlwaysMoving, childAnimator,
      attachTransform, carriedCargo, MoveCarriedCargoIntoCart, HorizontalAnimationName, VerticalAnimationName,
      KnockbackStrengthPlayer, KnockbackStrengthEnemy, MaxSpeed, TimeToMaxSpeed, Sparks_A, Sparks_B);

// The type of the pointer chooses between this and the overload for enemies, so a bare nullptr
// fits both and doesn't compile.
void MineCartController::BecomeOccupied(PlayerController* player) { NotBuiltYet(); }
void MineCartController::BecomeOccupied(AIActor* enemy) { NotBuiltYet(); }
void MineCartController::Evacuate(bool doRoll, bool isPitfalling) { NotBuiltYet(); }
void MineCartController::EvacuateSpecificPlayer(PlayerController* p, bool usePitfallLogic) { NotBuiltYet(); }
bool MineCartController::IsReachableFromPosition(Vector2 targetPoint) const { return NotBuiltYet(); }
void MineCartController::SetAnimation(const std::string& animationName, float clipFpsFraction) { NotBuiltYet(); }
void MineCartController::NetInteract() { NotBuiltYet(); }
float MineCartController::GetDistanceToPoint(Vector2 point) { return NotBuiltYet(); }
void MineCartController::OnEnteredRange(PlayerController* interactor) { NotBuiltYet(); }
void MineCartController::OnExitRange(PlayerController* interactor) { NotBuiltYet(); }
void MineCartController::Interact(PlayerController* interactor) { NotBuiltYet(); }
InputFunctionInteractKeyType MineCartController::GetInteractKeyType() { return InputFunctionInteractKeyType::Do; }
