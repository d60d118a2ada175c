#pragma once
#include "items/shops/ShopController.h"

class HologramDoer;
class PickupObject;
class TalkDoerLite;
enum class TombrelFlags : int;

// Three things that are unlocked together before the next three are. An id of -1 is none; costs below 1 are the usual
// ones: the number of the tier.
struct MetaShopTier {
    int overrideTierCost = -1;
    int itemId1 = -1, overrideItem1Cost = -1;
    int itemId2 = -1, overrideItem2Cost = -1;
    int itemId3 = -1, overrideItem3Cost = -1;
};

// The hub's shop, which sells blueprints for credits: those of the tier that isn't complete yet, and behind them those
// of the next one.
class MetaShopController : public ShopController {
public:
    Ref<TalkDoerLite> Witchkeeper;
    Ref<Transform> WitchStandPoint;
    Ref<Transform> WitchSleepPoint;
    Ref<Transform> WitchChairPoint;
    float ChanceToBeAsleep = 0.5f;
    Ref<HologramDoer> Hologramophone;
    Ref<GameObject> ExampleBlueprintPrefab;      // for guns
    Ref<GameObject> ExampleBlueprintPrefabItem;  // for everything else
    std::vector<MetaShopTier> metaShopTiers;

    // Null when there is none.
    const MetaShopTier* GetCurrentTier() const;
    const MetaShopTier* GetProximateTier() const;
    static TombrelFlags GetFlagFromTargetItem(int shopItemId);

    void ConfigureOnPlacement(RoomHandler* room) override { ShopController::ConfigureOnPlacement(room); }
    void PurchaseItem(ShopItemController* item, bool actualPurchase = true, bool allowSign = true) override;
    void NotifyFailedPurchase(ShopItemController* itemController) override;

protected:
    void OnRoomEnter(PlayerController* p) override;
    void OnRoomExit() override {}
    void OnInitialRoomEnter() override;
    void OnSequentialRoomEnter() override {}
    void GunsmithTalk(const std::string& message) override;
    void OnBetrayalWarning() override {}
    void PullGun() override {}
    void DoSetup() override;

private:
    size_t FindIncompleteTier() const;
    int PlaceTier(const MetaShopTier& tier, const std::vector<Ref<Transform>>& places);
    ShopItemController* HandleItemPlacement(Transform* spawnTransform, PickupObject* shopItem);
    void PlaceWitch(const std::string& idle);
    // To the keeper mostly, or else to the witch.
    void TellSomebody(const std::string& event);
};
