#include "items/HealthPickup.h"

CLASS(HealthPickup, PickupObject, pickupName, healAmount, armorAmount, healVFX, armorVFX, minimapIcon);

void HealthPickup::Pickup(PlayerController* player) { NotBuiltYet(); }
void HealthPickup::GetRidOfMinimapIcon() { NotBuiltYet(); }
float HealthPickup::GetDistanceToPoint(Vector2 point) { return NotBuiltYet(); }
void HealthPickup::OnEnteredRange(PlayerController* interactor) { NotBuiltYet(); }
void HealthPickup::OnExitRange(PlayerController* interactor) { NotBuiltYet(); }
void HealthPickup::Interact(PlayerController* interactor) { NotBuiltYet(); }
std::string HealthPickup::GetAnimationState(PlayerController* interactor, bool& shouldBeFlipped) {
    return NotBuiltYet();
}
float HealthPickup::GetOverrideMaxDistance() { return NotBuiltYet(); }
InputFunctionInteractKeyType HealthPickup::GetInteractKeyType() { return NotBuiltYet(); }
