#include "run/MidGamePlayerData.h"

#include "items/active/PlayerItem.h"
#include "run/MidGameItemState.h"

RECORD(MidGameActiveItemData, PickupID, IsOnCooldown, DamageCooldown, RoomCooldown, TimeCooldown, NumberOfUses,
       SerializedData);

MidGameActiveItemData::MidGameActiveItemData(PlayerItem* item)
    : PickupID(item->PickupObjectId),
      IsOnCooldown(item->IsOnCooldown()),
      DamageCooldown(item->CurrentDamageCooldown()),
      RoomCooldown(item->CurrentRoomCooldown()),
      TimeCooldown(item->CurrentTimeCooldown()),
      NumberOfUses(item->numberOfUses),
      SerializedData(MidGameItemState::Take(item)) {}

void MidGameActiveItemData::ApplyTo(PlayerItem* item) const {
    MidGameItemState::Restore(item, SerializedData);
    item->SetCurrentDamageCooldown(DamageCooldown);
    item->SetCurrentRoomCooldown(RoomCooldown);
    item->SetCurrentTimeCooldown(TimeCooldown);
    if (item->consumable && NumberOfUses > 0) item->numberOfUses = NumberOfUses;
}
