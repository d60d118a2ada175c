/*
 * Names PileOfDarkSoulsPickup, its base PickupObject and two of its fields to CLASS, and fixes the
 * interact key type, while the other methods pass straight to NotBuiltYet().
 */
#include "items/PileOfDarkSoulsPickup.h"

#include "input/InputFunctionInteractKeyType.h"
// Just the two effect objects are listed; the held items, TargetPlayerID and containedCurrency are
// not.
CLASS(PileOfDarkSoulsPickup, PickupObject, pickupVFX, minimapIcon);

void PileOfDarkSoulsPickup::Pickup(PlayerController* player) { NotBuiltYet(); }
void PileOfDarkSoulsPickup::ToggleItems(bool val) { NotBuiltYet(); }
void PileOfDarkSoulsPickup::GetRidOfMinimapIcon() { NotBuiltYet(); }
float PileOfDarkSoulsPickup::GetDistanceToPoint(Vector2 point) { return NotBuiltYet(); }
void PileOfDarkSoulsPickup::OnEnteredRange(PlayerController* interactor) { NotBuiltYet(); }
void PileOfDarkSoulsPickup::OnExitRange(PlayerController* interactor) { NotBuiltYet(); }
void PileOfDarkSoulsPickup::Interact(PlayerController* interactor) { NotBuiltYet(); }
// A fixed answer that depends on neither the player nor the contents.
InputFunctionInteractKeyType PileOfDarkSoulsPickup::GetInteractKeyType() { return InputFunctionInteractKeyType::Do; }
