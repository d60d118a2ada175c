/*
 * Declares a shop that is placed in a dungeon room, the settings it is placed with, and the calls
 * by which its items reach it. Items call the public PurchaseItem and NotifyFailedPurchase; the
 * protected virtual methods are hooks that a derived shop can replace. An override of PurchaseItem
 * should repeat the default arguments, because C++ picks them by the static type of the pointer
 * and not by the override that runs.
 */
#pragma once
#include "dungeon/DungeonPlaceableBehaviour.h"
#include "dungeon/IPlaceConfigurable.h"

class GenericLootTable;
class PlayerController;
class ShopItemController;

// A simple shop.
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

    // What its items tell it.
    virtual void PurchaseItem(ShopItemController* item, bool actualPurchase = true, bool allowSign = true);
    virtual void NotifyFailedPurchase(ShopItemController* itemController);

    void WhenStarted() override;

protected:
    virtual void OnRoomEnter(PlayerController* p);
    virtual void OnRoomExit();
    virtual void OnInitialRoomEnter();
    virtual void OnSequentialRoomEnter();
    virtual void GunsmithTalk(const std::string& message);
    virtual void OnBetrayalWarning();
    virtual void PullGun();
    virtual void DoSetup();

    // Derived shops can set this directly; others can only read it, through Room().
    Ref<RoomHandler> m_room;
};
