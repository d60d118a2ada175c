/*
 * Registers ShopController under its base DungeonPlaceableBehaviour, together with the eight
 * public fields that CLASS names, and defines its methods. Each body is a single call to
 * NotBuiltYet(), so no method here reads or changes those fields. The room, m_room, isn't among
 * the names given to CLASS.
 */
#include "items/ShopController.h"

CLASS(ShopController, DungeonPlaceableBehaviour, shopItems, spawnPositions, shopItemsGroup2, spawnPositionsGroup2,
      speakerAnimator, speechPoint, ItemHeightOffGroundModifier, shopItemShadowPrefab);

void ShopController::ConfigureOnPlacement(RoomHandler* room) { NotBuiltYet(); }
void ShopController::PurchaseItem(ShopItemController* item, bool actualPurchase, bool allowSign) { NotBuiltYet(); }
void ShopController::NotifyFailedPurchase(ShopItemController* itemController) { NotBuiltYet(); }
void ShopController::WhenStarted() { NotBuiltYet(); }
void ShopController::OnRoomEnter(PlayerController* p) { NotBuiltYet(); }
void ShopController::OnRoomExit() { NotBuiltYet(); }
void ShopController::OnInitialRoomEnter() { NotBuiltYet(); }
void ShopController::OnSequentialRoomEnter() { NotBuiltYet(); }
void ShopController::GunsmithTalk(const std::string& message) { NotBuiltYet(); }
void ShopController::OnBetrayalWarning() { NotBuiltYet(); }
void ShopController::PullGun() { NotBuiltYet(); }
void ShopController::DoSetup() { NotBuiltYet(); }
