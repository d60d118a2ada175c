/*
 * Carries the main shop's state through a save in the middle of a run. The state is static, shared
 * by all shops, so it is copied into a data object, written back from one, or reset as a whole.
 * One of the saved values belongs to Chest and only travels along.
 */
#include "items/BaseShopController.h"

#include "items/Chest.h"
#include "run/MidGameStaticShopData.h"
#include "run/TombrelFlags.h"

// Names the settings of a single shop. The static values are not among them, which is why they
// have the functions below.
CLASS(BaseShopController, DungeonPlaceableBehaviour, baseShopType, FoyerMetaShopForcedTiers, IsBeetleMerchant,
      ExampleBlueprintPrefab, shopItems, spawnPositions, shopItemsGroup2, spawnPositionsGroup2,
      spawnGroupTwoItem1Chance, spawnGroupTwoItem2Chance, spawnGroupTwoItem3Chance, shopkeepFSM, shopItemShadowPrefab,
      cat, OptionalMinimapIcon, ShopCostModifier, FlagToSetOnEncounter, PreventTeleportingPlayerAway);

Ref<MidGameStaticShopData> BaseShopController::GetStaticShopDataForMidGameSave() {
    // A new object for each call, holding copies: thefts after this point don't change it.
    Ref<MidGameStaticShopData> data = New<MidGameStaticShopData>();
    data->MainShopkeepStealChance = s_mainShopkeepStealChance;
    data->MainShopkeepItemsStolen = s_mainShopkeepItemsStolen;
    data->EmptyFutureShops = s_emptyFutureShops;
    data->HasDroppedSerDeziza = Chest::HasDroppedSerDezizaThisSession;
    return data;
}

void BaseShopController::LoadFromMidGameSave(MidGameStaticShopData* ssd) {
    // The data must not be null. Each value is overwritten, whatever the run had before, so a
    // value added to the save has to be added in both functions.
    s_mainShopkeepStealChance = ssd->MainShopkeepStealChance;
    s_mainShopkeepItemsStolen = ssd->MainShopkeepItemsStolen;
    s_emptyFutureShops = ssd->EmptyFutureShops;
    // Kept by Chest and not by the shop, but saved in the same object.
    Chest::HasDroppedSerDezizaThisSession = ssd->HasDroppedSerDeziza;
}

void BaseShopController::ClearStaticMemory() {
    // The same values that the class starts with: a chance of 1, nothing stolen, and later shops
    // not empty.
    s_mainShopkeepStealChance = 1;
    s_mainShopkeepItemsStolen = 0;
    s_emptyFutureShops = false;
}

void BaseShopController::ConfigureOnPlacement(RoomHandler* room) { NotBuiltYet(); }
Vector2 BaseShopController::CenterPosition() const { return NotBuiltYet(); }
void BaseShopController::SetState(ShopState value) { NotBuiltYet(); }
void BaseShopController::LockItems() { NotBuiltYet(); }
void BaseShopController::PurchaseItem(ShopItemController* item, bool actualPurchase, bool allowSign) { NotBuiltYet(); }
void BaseShopController::NotifyFailedPurchase(ShopItemController* itemController) { NotBuiltYet(); }
void BaseShopController::SetCapableOfBeingStolenFrom(bool value, const std::string& reason,
                                                     std::optional<float> duration) {
    NotBuiltYet();
}
bool BaseShopController::AttemptToSteal() { return NotBuiltYet(); }
void BaseShopController::NotifyStealSucceeded() { NotBuiltYet(); }
void BaseShopController::NotifyStealFailed() { NotBuiltYet(); }
void BaseShopController::NetPlayerFired() { NotBuiltYet(); }
void BaseShopController::DoPlayerFired() { NotBuiltYet(); }
void BaseShopController::WhenStarted() { NotBuiltYet(); }
void BaseShopController::EachFrame() { NotBuiltYet(); }
void BaseShopController::WhenDestroyed() { NotBuiltYet(); }
void BaseShopController::DoSetup() { NotBuiltYet(); }
