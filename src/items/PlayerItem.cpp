/*
 * Names PlayerItem to CLASS with HeldItem as its base and the fields listed with it. The methods
 * all pass straight to NotBuiltYet(), and its result stands in for a bool, a float or a pointer
 * alike.
 */
#include "items/PlayerItem.h"

CLASS(PlayerItem, HeldItem, consumable, consumableOnCooldownUse, consumableOnActiveUse, consumableHandlesOwnDuration,
      customDestroyTime, numberOfUses, UsesNumberOfUsesBeforeCooldown, canStack, roomCooldown, timeCooldown,
      damageCooldown, usableDuringBrindlecrest, useAnimation, ForceAsExtant, PreventCooldownBar, OnActivatedSprite,
      OnCooldownSprite, passiveStatModifiers);

// destroyTime is a plain reference, so a caller has to pass a float variable and may find it
// changed afterwards.
bool PlayerItem::Use(PlayerController* user, float& destroyTime) { return NotBuiltYet(); }
bool PlayerItem::UseConsumableStack() { return NotBuiltYet(); }
void PlayerItem::SetIsCurrentlyActive(bool value) { NotBuiltYet(); }
// Const like CooldownPercentage, so asking for either can be done through a const PlayerItem.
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
void PlayerItem::WhenStarted() { NotBuiltYet(); }
void PlayerItem::EachFrame() { NotBuiltYet(); }
void PlayerItem::WhenDestroyed() { NotBuiltYet(); }
