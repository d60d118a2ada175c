#include "ui/GameUIItemController.h"

CLASS(GameUIItemController, Component, ItemBoxSprite, ItemBoxFillSprite, ItemBoxFGSprite, itemSprite,
      ExtraItemCardPrefab, ItemCountLabel, temporarilyPreventVisible, IsRightAligned);

void GameUIItemController::UpdateItem(PlayerItem* current, const std::vector<Ref<PlayerItem>>& items) { NotBuiltYet(); }
void GameUIItemController::UpdateScale() { NotBuiltYet(); }
void GameUIItemController::ToggleRenderers(bool value) { NotBuiltYet(); }
void GameUIItemController::TriggerUIDisabled() { NotBuiltYet(); }
void GameUIItemController::DimItemSprite() { NotBuiltYet(); }
void GameUIItemController::UndimItemSprite() { NotBuiltYet(); }
Vector3 GameUIItemController::GetOffsetVectorForItem(PlayerItem* newItem, bool isFlippingGun) const {
    return NotBuiltYet();
}
void GameUIItemController::DoItemCardFlip(PlayerItem* newItem, int change) { NotBuiltYet(); }
