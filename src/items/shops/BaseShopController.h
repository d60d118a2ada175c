#pragma once
#include "core/OverridableBool.h"
#include "dungeon/DungeonPlaceableBehaviour.h"
#include "dungeon/IPlaceConfigurable.h"
#include "state/IRemembers.h"

class AIBulletBank;
class FakeGameActorEffectHandler;
class GenericLootTable;
class MidGameStaticShopData;
class PickupObject;
class PlayerController;
class Projectile;
class ShopItemController;
struct WeightedGameObject;
enum class TombrelFlags : int;

ENUM(BaseShopControllerAdditionalShopType, NONE = 0, GOOP = 1, BLANK = 2, KEY = 3, CURSE = 4, TRUCK = 5, FOYER_META = 6,
     BLACKSMITH = 7, THIEFRAT_SHORTCUT = 8);
ENUM(BaseShopControllerShopState, Default = 0, GunDrawn = 1, Hostile = 2, PreTeleportAway = 3, TeleportAway = 4,
     Gone = 5, RefuseService = 6);

// A shop: its stock, its keeper, and what happens to those who steal or shoot. The keeper's state machine hears
// "succeedPurchase", "failedPurchase", "betrayalWarning", "betrayal" and "caughtStealing"; its variable
// "referencedItem" is the item that was asked for. The keeper of the main shop, who has a cat, remembers for the whole
// run.
class BaseShopController : public DungeonPlaceableBehaviour, public IPlaceConfigurable, public IRemembers {
public:
    using AdditionalShopType = BaseShopControllerAdditionalShopType;
    using ShopState = BaseShopControllerShopState;

    AdditionalShopType baseShopType = AdditionalShopType::NONE;
    bool FoyerMetaShopForcedTiers = false;  // sells its table in blocks, one after the other
    bool IsBeetleMerchant = false;
    Ref<GameObject> ExampleBlueprintPrefab;
    Ref<GenericLootTable> shopItems;
    std::vector<Ref<Transform>> spawnPositions;
    Ref<GenericLootTable> shopItemsGroup2;
    std::vector<Ref<Transform>> spawnPositionsGroup2;
    float spawnGroupTwoItem1Chance = 0.5f;  // also of the fourth and later ones
    float spawnGroupTwoItem2Chance = 0.5f;
    float spawnGroupTwoItem3Chance = 0.5f;
    Ref<ScriptrailFsm> shopkeepFSM;
    Ref<GameObject> shopItemShadowPrefab;
    Ref<GameObject> cat;  // of the main shop only
    Ref<GameObject> OptionalMinimapIcon;
    float ShopCostModifier = 1;
    TombrelFlags FlagToSetOnEncounter{};
    bool PreventTeleportingPlayerAway = false;

    // In this run. The other three are of the main shop on all its floors.
    static inline bool HasLockedShopProcedurally = false;
    static inline float s_mainShopkeepStealChance = 1;
    static inline int s_mainShopkeepItemsStolen = 0;
    static inline bool s_emptyFutureShops = false;
    static Ref<MidGameStaticShopData> GetStaticShopDataForMidGameSave();
    static void LoadFromMidGameSave(MidGameStaticShopData* ssd);
    static void ClearStaticMemory();

    void ConfigureOnPlacement(RoomHandler* room) override;
    Vector2 CenterPosition() const;
    bool IsMainShopkeep() const { return static_cast<bool>(cat); }
    bool BeetleExhausted = false;
    ShopState State() const { return m_state; }
    void SetState(ShopState value);
    void LockItems();
    const std::vector<Ref<ShopItemController>>& Items() const { return m_itemControllers; }

    // What its items tell it.
    virtual void PurchaseItem(ShopItemController* item, bool actualPurchase = true, bool allowSign = true);
    virtual void NotifyFailedPurchase(ShopItemController* itemController);

    // Open to theft as long as one reason remains.
    bool IsCapableOfBeingStolenFrom() const { return m_capableOfBeingStolenFrom.Value(); }
    void SetCapableOfBeingStolenFrom(bool value, const std::string& reason, std::optional<float> duration = {});
    bool AttemptToSteal();
    void NotifyStealSucceeded();
    void NotifyStealFailed();
    bool WasCaughtStealing() const { return m_wasCaughtStealing; }
    void GoOnAsRemembered() override;

    // A player of this peer, or of the other one, has fired here.
    void NetPlayerFired();
    void DoPlayerFired() { PlayerFired(); }
    // The keeper has shot back.
    static void TellShot();

    void WhenStarted() override;
    void EachFrame() override;
    void WhenDestroyed() override;

protected:
    virtual void DoSetup();

private:
    Routine Open();
    Routine OpenOnceCharacterIsChosen();
    void SeatBeetle();
    void HandleEnter(PlayerController* p);
    void OnProjectileCreated(Projectile* projectile);

    // --- Moods ---
    float StealChance() const { return IsMainShopkeep() ? s_mainShopkeepStealChance : m_stealChance; }
    void SetStealChance(float value) { (IsMainShopkeep() ? s_mainShopkeepStealChance : m_stealChance) = value; }
    void BeginState(ShopState state);
    void CheckForReaper();
    void CheckBeetleStock();
    void CheckPlayerShooting();
    void PlayerFired();
    void WaitForEndOfFight();
    void TeleportPlayersAway();
    void SilenceKeeper();
    void RetireKeeper();
    void PressButton();
    void HideKeeper();
    void PackUp();
    AIBulletBank* KeepersBullets() const;
    void TellKeeper(const std::string& event, ShopItemController* item = nullptr);
    std::vector<PlayerController*> Visitors() const;
    static void RefreshInteractables();

    // --- Sales ---
    void CountPurchase(ShopItemController* item) const;
    void RemoveItem(ShopItemController* item, bool allowSign) const;
    void LimitThiefRatPicks(ShopItemController* item);

    // --- Stock ---
    bool IsEmptyInRainbowRun() const;
    void PlaceFirstGroup();
    void PlaceSecondGroup();
    GameObject* ChooseSecondGroupItem(bool& wasReplaced);
    bool IsPaydayItemDue() const;
    void AddPaydayItem(size_t firstIndex);
    static PickupObject* GetRandomLockedPaydayItem();
    size_t FindBlueprintBlock(std::vector<WeightedGameObject>& entries) const;
    void PlaceBlueprints();
    ShopItemController* AddItem(const std::string& name, Transform* place, PickupObject* pickup);
    void PlaceItems(const std::string& name, const std::vector<Ref<Transform>>& places, size_t firstIndex);
    void ReinitializeFirstItemToKey();
    void Stock();
    void RemoveAllItems();

    ShopState m_state = ShopState::Default;
    OverridableBool m_capableOfBeingStolenFrom{false};
    bool m_wasCaughtStealing = false;
    bool m_isStocked = false;
    bool m_onLastStockBeetle = false;
    int m_numberThingsPurchased = 0;           // in the shortcut's shop
    int m_numberOfFirstTypeItems = 0;          // places that got something
    std::vector<Ref<GameObject>> m_shopItems;  // by place; some have none
    std::vector<Ref<ShopItemController>> m_itemControllers;
    Ref<RoomHandler> m_room;
    Ref<TalkDoerLite> m_shopkeep;
    Ref<FakeGameActorEffectHandler> m_fakeEffectHandler;
    int m_hitCount = 0;
    float m_timeSinceLastHit = 10;
    float m_preTeleportTimer = 0;
    float m_stealChance = 1;
    int m_itemsStolen = 0;
};
