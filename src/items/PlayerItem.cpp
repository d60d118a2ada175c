#include "items/PlayerItem.h"

CLASS(PlayerItem, PickupObject, consumable, consumableOnCooldownUse, consumableOnActiveUse,
      consumableHandlesOwnDuration, customDestroyTime, numberOfUses, UsesNumberOfUsesBeforeCooldown, canStack,
      roomCooldown, timeCooldown, damageCooldown, usableDuringBrindlecrest, useAnimation, ForceAsExtant,
      PreventCooldownBar, minimapIcon, OnActivatedSprite, OnCooldownSprite, passiveStatModifiers);

bool PlayerItem::Use(PlayerController* user, float& destroyTime) { return NotBuiltYet(); }
bool PlayerItem::UseConsumableStack() { return NotBuiltYet(); }
void PlayerItem::SetIsCurrentlyActive(bool value) { NotBuiltYet(); }
float PlayerItem::ActivePercentage() const { return NotBuiltYet(); }
float PlayerItem::CooldownPercentage() const { return NotBuiltYet(); }
void PlayerItem::ApplyCooldown(PlayerController* user) { NotBuiltYet(); }
void PlayerItem::ForceApplyCooldown(PlayerController* user) { NotBuiltYet(); }
void PlayerItem::ClearCooldowns() { NotBuiltYet(); }
void PlayerItem::DidDamage(PlayerController* owner, float damageDone) { NotBuiltYet(); }
void PlayerItem::ClearedRoom() { NotBuiltYet(); }
void PlayerItem::Pickup(PlayerController* player) { NotBuiltYet(); }
DebrisObject* PlayerItem::Drop(PlayerController* player, float overrideForce, bool needReplaceRodIzaItem) {
    return NotBuiltYet();
}
void PlayerItem::ResetSprite() { NotBuiltYet(); }
void PlayerItem::RegisterMinimapIcon() { NotBuiltYet(); }
void PlayerItem::GetRidOfMinimapIcon() { NotBuiltYet(); }
float PlayerItem::GetDistanceToPoint(Vector2 point) { return NotBuiltYet(); }
void PlayerItem::OnEnteredRange(PlayerController* interactor) { NotBuiltYet(); }
void PlayerItem::OnExitRange(PlayerController* interactor) { NotBuiltYet(); }
void PlayerItem::Interact(PlayerController* interactor) { NotBuiltYet(); }
std::string PlayerItem::GetAnimationState(PlayerController* interactor, bool& shouldBeFlipped) { return NotBuiltYet(); }
InputFunctionInteractKeyType PlayerItem::GetInteractKeyType() { return NotBuiltYet(); }
void PlayerItem::Share(PlayerController* interactor) { NotBuiltYet(); }
void PlayerItem::WhenStarted() { NotBuiltYet(); }
void PlayerItem::EachFrame() { NotBuiltYet(); }
void PlayerItem::WhenDestroyed() { NotBuiltYet(); }
