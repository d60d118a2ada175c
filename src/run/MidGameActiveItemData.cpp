/*
 * Copies the cooldowns, uses and own state of an active item into a record for the save, and puts
 * them back on a new item.
 */
#include "run/MidGamePlayerData.h"

#include "items/ItemState.h"
#include "items/active/PlayerItem.h"
#include "run/MidGameItemState.h"

RECORD(MidGameActiveItemData, PickupID, IsOnCooldown, DamageCooldown, RoomCooldown, TimeCooldown, NumberOfUses,
       SerializedData, FamilyData);

MidGameActiveItemData::MidGameActiveItemData(PlayerItem* item)
    : PickupID(item->PickupObjectId),
      IsOnCooldown(item->IsOnCooldown()),
      DamageCooldown(item->CurrentDamageCooldown()),
      RoomCooldown(item->CurrentRoomCooldown()),
      TimeCooldown(item->CurrentTimeCooldown()),
      NumberOfUses(item->numberOfUses),
      SerializedData(MidGameItemState::Take(item)),
      FamilyData(ItemState::TakeOfFamily(*item)) {
    // An item that has yet to strike is saved as ready, with its cooldowns cleared.
    if (!item->HasYetToStrike()) return;
    IsOnCooldown = false;
    DamageCooldown = TimeCooldown = 0;
    RoomCooldown = 0;
}

void MidGameActiveItemData::ApplyTo(PlayerItem* item) const {
    MidGameItemState::Restore(item, SerializedData);
    ItemState::GiveBackOfFamily(*item, FamilyData);
    // Set after the item has read its own state, so the recorded cooldowns have the last word.
    item->SetCurrentDamageCooldown(DamageCooldown);
    item->SetCurrentRoomCooldown(RoomCooldown);
    item->SetCurrentTimeCooldown(TimeCooldown);
    // A count of 0 leaves the item the uses it came with.
    if (item->consumable && NumberOfUses > 0) item->numberOfUses = NumberOfUses;
}
