/*
 * Declares a shop that runs on events once a routine, begun in WhenStarted, has set it up.
 * ConfigureOnPlacement must have stored the room by then, since the routine reads its position.
 * Derived shops can replace the setup, the talk and the handling of sales, while the waiting and
 * the placing of goods stay private.
 */
#pragma once
#include "dungeon/DungeonPlaceableBehaviour.h"
#include "dungeon/IPlaceConfigurable.h"

class GenericLootTable;
class PlayerController;
class ShopItemController;

// A simple shop. Its keeper greets and thanks; who shoots him pays twice as much from then on.
class ShopController : public DungeonPlaceableBehaviour, public IPlaceConfigurable {
public:
    Ref<GenericLootTable> shopItems;
    std::vector<Ref<Transform>> spawnPositions;
    Ref<GenericLootTable> shopItemsGroup2;
    std::vector<Ref<Transform>> spawnPositionsGroup2;
    Ref<spkSpriteAnimator> speakerAnimator;
    Ref<Transform> speechPoint;
    float ItemHeightOffGroundModifier = 0;
    Ref<GameObject> shopItemShadowPrefab;

    void ConfigureOnPlacement(RoomHandler* room) override;
    RoomHandler* Room() const { return m_room; }
    // Can hold null references, as sold items are not taken out.
    const std::vector<Ref<ShopItemController>>& Items() const { return m_itemControllers; }

    // What its items tell it.
    virtual void PurchaseItem(ShopItemController* item, bool actualPurchase = true, bool allowSign = true);
    virtual void NotifyFailedPurchase(ShopItemController* itemController);

    void WhenStarted() override { StartRoutine(Open()); }

protected:
    virtual void OnRoomEnter(PlayerController* p);
    virtual void OnRoomExit();
    virtual void OnInitialRoomEnter();
    virtual void OnSequentialRoomEnter();
    virtual void GunsmithTalk(const std::string& message);
    virtual void OnBetrayalWarning();
    virtual void PullGun();
    virtual void DoSetup();

    void Say(const std::string& message);
    void RemoveItem(ShopItemController* item);

    std::vector<Ref<GameObject>> m_shopItems;  // by place; some have none
    // Places without goods have no entry here, so an index into m_shopItems doesn't fit this list.
    std::vector<Ref<ShopItemController>> m_itemControllers;
    bool firstTime = true;  // nobody has entered yet
    std::string defaultTalkAction = "talk";
    // Also tells his mood: "gun_idle" means angry.
    std::string defaultIdleAction = "idle";
    Ref<RoomHandler> m_room;

private:
    Routine Open();
    void PlaceItems(const std::string& name, const std::vector<Ref<Transform>>& places, size_t firstIndex,
                    bool excludesRodIza);
};
