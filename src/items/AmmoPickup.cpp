/*
 * Hands CLASS the settings of an ammo pickup: its mode, its effect and minimap icon, the
 * percentages for the current gun and for the others, and the modifiers of damage, speed and range
 * for custom ammunition.
 */
#include "items/AmmoPickup.h"

CLASS(AmmoPickup, PickupObject, mode, pickupVFX, minimapIcon, SpreadAmmoCurrentGunPercent, SpreadAmmoOtherGunsPercent,
      AppliesCustomAmmunition, CustomAmmunitionDamageModifier, CustomAmmunitionSpeedModifier,
      CustomAmmunitionRangeModifier);

void AmmoPickup::Pickup(PlayerController* player) { NotBuiltYet(); }
void AmmoPickup::GetRidOfMinimapIcon() { NotBuiltYet(); }
float AmmoPickup::GetDistanceToPoint(Vector2 point) { return NotBuiltYet(); }
void AmmoPickup::OnEnteredRange(PlayerController* interactor) { NotBuiltYet(); }
void AmmoPickup::OnExitRange(PlayerController* interactor) { NotBuiltYet(); }
void AmmoPickup::Interact(PlayerController* interactor) { NotBuiltYet(); }
InputFunctionInteractKeyType AmmoPickup::GetInteractKeyType() { return NotBuiltYet(); }
