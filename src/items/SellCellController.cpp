#include "items/SellCellController.h"

CLASS(SellCellController, DungeonPlaceableBehaviour, SellValueModifier, SellPitDweller, SellExplosionVFX, CellTopSprite,
      ExplodedSellSpriteName);

void SellCellController::ConfigureOnPlacement(RoomHandler* room) { NotBuiltYet(); }
void SellCellController::AttemptSellItem(PickupObject* targetItem) { NotBuiltYet(); }
Routine SellCellController::HandleSellPitOpening() { return NotBuiltYet(); }
