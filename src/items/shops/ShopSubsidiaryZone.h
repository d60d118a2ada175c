/*
 * A component that stocks one corner of a shop from its own loot table, for either kind of shop
 * controller.
 */
#pragma once
#include "engine/Core.h"

class BaseShopController;
class GenericLootTable;
class RoomHandler;
class ShopController;
class ShopItemController;

// Another corner of a shop, with a table of its own.
class ShopSubsidiaryZone : public Component {
public:
    Ref<GenericLootTable> shopItems;
    // One item is picked for each, and the index links pick and place.
    std::vector<Ref<Transform>> spawnPositions;
    Ref<GameObject> shopItemShadowPrefab;
    // A round table can have a fixed first item in a simple shop and stays open in the weekly
    // challenge.
    bool IsShopRoundTable = false;
    // Handed on to each item placed here.
    bool PrecludeAllDiscounts = false;

    using ObjectList = std::vector<Ref<GameObject>>;
    using ItemList = std::vector<Ref<ShopItemController>>;

    // Adds what it sells to the lists.
    void HandleSetup(BaseShopController* controller, RoomHandler* room, ObjectList& shopItemObjects,
                     ItemList& shopItemControllers);
    void HandleSetup(ShopController* controller, RoomHandler* room, ObjectList& shopItemObjects,
                     ItemList& shopItemControllers);

private:
    // Defined in the source file, which is enough as long as only the HandleSetup overloads there
    // use it.
    template <class Shop>
    void PlaceItems(Shop* shop, RoomHandler* room, const ObjectList& chosen, ItemList& shopItemControllers);
    void HandleOther(RoomHandler& room);
};
