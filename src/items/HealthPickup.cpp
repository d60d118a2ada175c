/*
 * Names the pickup's six fields for CLASS, among them the amounts of health and armour with an
 * effect for each. The methods defined here, from Pickup() to the calls for players in range, hand
 * over to NotBuiltYet().
 */
#include "items/HealthPickup.h"

CLASS(HealthPickup, PickupObject, pickupName, healAmount, armorAmount, healVFX, armorVFX, minimapIcon);

void HealthPickup::Pickup(PlayerController* player) { NotBuiltYet(); }
void HealthPickup::GetRidOfMinimapIcon() { NotBuiltYet(); }
float HealthPickup::GetDistanceToPoint(Vector2 point) { return NotBuiltYet(); }
void HealthPickup::OnEnteredRange(PlayerController* interactor) { NotBuiltYet(); }
void HealthPickup::OnExitRange(PlayerController* interactor) { NotBuiltYet(); }
void HealthPickup::Interact(PlayerController* interactor) { NotBuiltYet(); }
InputFunctionInteractKeyType HealthPickup::GetInteractKeyType() { return NotBuiltYet(); }
