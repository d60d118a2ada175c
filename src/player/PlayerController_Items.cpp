#include "player/PlayerController.h"

PlayerItem* PlayerController::CurrentItem() const { return NotBuiltYet(); }
bool PlayerController::HasActiveItem(int pickupId) const { return NotBuiltYet(); }
bool PlayerController::HasPassiveItem(int pickupId) const { return NotBuiltYet(); }
bool PlayerController::HasPickupID(int pickupId) const { return NotBuiltYet(); }
void PlayerController::GetEquippedWith(PlayerItem* item, bool switchTo) { NotBuiltYet(); }
void PlayerController::AcquirePassiveItem(PassiveItem* item) { NotBuiltYet(); }
void PlayerController::AcquirePassiveItemPrefabDirectly(PassiveItem* item) { NotBuiltYet(); }
void PlayerController::AcquirePuzzleItem(PickupObject* item) { NotBuiltYet(); }
void PlayerController::UsePuzzleItem(PickupObject* item) { NotBuiltYet(); }
PickupObject* PlayerController::DropPuzzleItem(PickupObject* item) { return NotBuiltYet(); }
void PlayerController::UseItem(PlayerItem* useItem) { NotBuiltYet(); }
void PlayerController::ChangeItem(int change) { NotBuiltYet(); }
DebrisObject* PlayerController::DropActiveItem(PlayerItem* item, float overrideForce, bool isDeathDrop) {
    return NotBuiltYet();
}
DebrisObject* PlayerController::DropPassiveItem(PassiveItem* item) { return NotBuiltYet(); }
void PlayerController::RemoveActiveItem(int pickupId) { NotBuiltYet(); }
void PlayerController::RemoveActiveItemAt(int index) { NotBuiltYet(); }
void PlayerController::RemoveAllActiveItems() { NotBuiltYet(); }
void PlayerController::RemovePassiveItem(int pickupId) { NotBuiltYet(); }
void PlayerController::RemovePassiveItemAt(int index) { NotBuiltYet(); }
void PlayerController::RemoveAllPassiveItems() { NotBuiltYet(); }
void PlayerController::UpdateInventoryMaxItems() { NotBuiltYet(); }
void PlayerController::TriggerItemAcquisition() { NotBuiltYet(); }
void PlayerController::BloopItemAboveHead(spkBaseSprite* sprite, const std::string& overrideSprite, Color tintColor,
                                          bool addOutline) {
    NotBuiltYet();
}
bool PlayerController::HandleItemChangeAction() { return NotBuiltYet(); }
void PlayerController::HandleItemUseAction(OrvikInput* input, bool changedThisFrame) { NotBuiltYet(); }
void PlayerController::HandleItemDropAction() { NotBuiltYet(); }
Routine PlayerController::TimedRemoveActiveItem(int indexToRemove, float delay) { return NotBuiltYet(); }
