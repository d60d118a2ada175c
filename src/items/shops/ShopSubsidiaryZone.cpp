/*
 * Fills a corner of a shop with goods. Both HandleSetup overloads pick one object for each spawn
 * position from the zone's loot table, and PlaceItems turns the picks into shop items. The
 * caller's lists are shared state: earlier picks in them steer the selection, and new picks and
 * items are added to them. A zone left without goods is switched off, and HandleOther has the last
 * word once everything is placed.
 */
#include "items/shops/ShopSubsidiaryZone.h"

#include "dungeon/rooms/RoomHandler.h"
#include "items/PickupObject.h"
#include "items/loot/GenericLootTable.h"
#include "items/shops/BaseShopController.h"
#include "items/shops/ShopController.h"
#include "items/shops/ShopItemController.h"
#include "physics/SpeculativeRigidbody.h"
#include "run/DataCenterComponent.h"
#include "run/RunFloor.h"

CLASS(ShopSubsidiaryZone, Component, shopItems, spawnPositions, shopItemShadowPrefab, IsShopRoundTable,
      PrecludeAllDiscounts);

void ShopSubsidiaryZone::HandleSetup(BaseShopController* controller, RoomHandler* room, ObjectList& shopItemObjects,
                                     ItemList& shopItemControllers) {
    // Holds this zone's picks alone, in step with spawnPositions, while shopItemObjects may
    // already contain those of others.
    ObjectList chosen;
    for (size_t i = 0; i < spawnPositions.size(); ++i)
        shopItemObjects.push_back(
            chosen.emplace_back(shopItems->SelectByWeightWithoutDuplicatesFullPrereqs(shopItemObjects, true, false)));
    PlaceItems(controller, room, chosen, shopItemControllers);
}

// On the first floors, a simple shop's round table begins with the same thing every time.
static bool HasFixedFirstItem() {
    const int depth = RunFloor::Made().Depth();
    return depth == 1 || depth == 2;
}

// Differs from the other overload only in the fixed first item.
void ShopSubsidiaryZone::HandleSetup(ShopController* controller, RoomHandler* room, ObjectList& shopItemObjects,
                                     ItemList& shopItemControllers) {
    ObjectList chosen;
    for (size_t i = 0; i < spawnPositions.size(); ++i) {
        auto& drops = shopItems->defaultItemDrops.elements;
        // Only position 0 of a round table can be fixed, and an empty drop list falls back to the
        // weighted choice.
        const bool isFixed = i == 0 && IsShopRoundTable && !drops.empty() && HasFixedFirstItem();
        chosen.emplace_back(isFixed
                                ? drops[0].gameObject()
                                : shopItems->SelectByWeightWithoutDuplicatesFullPrereqs(shopItemObjects, true, false));
        // The fixed item is entered as well, so that the selections after it take it into account.
        shopItemObjects.push_back(chosen.back());
    }
    PlaceItems(controller, room, chosen, shopItemControllers);
}

// The type of the shop decides which Initialize of the item is called.
template <class Shop>
void ShopSubsidiaryZone::PlaceItems(Shop* shop, RoomHandler* room, const ObjectList& chosen,
                                    ItemList& shopItemControllers) {
    bool isUsed = false;
    for (size_t i = 0; i < chosen.size(); ++i) {
        // A selection may come up empty. Its place stays bare and the later picks keep their own
        // positions: with picks A, null, B, the last lies at position 2.
        if (!chosen[i]) continue;
        isUsed = true;
        auto* pickup = chosen[i]->template GetComponent<PickupObject>();
        if (!pickup) continue;
        auto* item = ShopItemController::Create("Shop item " + std::to_string(i), spawnPositions[i], pickup, room);
        // Set before Initialize, so that the flag is already in place when the item is set up.
        item->PrecludeAllDiscounts = PrecludeAllDiscounts;
        item->Initialize(pickup, shop);
        shopItemControllers.emplace_back(item);
    }
    if (!isUsed) {
        for (auto* body : gameObject()->GetComponentsInChildren<SpeculativeRigidbody>()) body->SetEnabled(false);
        gameObject()->SetActive(false);
    }
    // Comes last because it has to find the items just placed in order to deregister them.
    HandleOther(*room);
}

// In the weekly challenge there is only the round table.
void ShopSubsidiaryZone::HandleOther(RoomHandler& room) {
    if (!DataCenterComponent::IsWeekChallenge() || IsShopRoundTable) return;
    // Inactive items are searched too, and those not registered with the room are passed over.
    for (auto* item : gameObject()->GetComponentsInChildren<ShopItemController>(true))
        if (room.IsRegistered(item)) room.DeregisterInteractable(item);
    gameObject()->SetActive(false);
}
