#pragma once
#include "core/OverridableBool.h"
#include "dungeon/DungeonPlaceableBehaviour.h"
#include "dungeon/IPlaceConfigurable.h"

class FakeGameActorEffectHandler;
class GenericLootTable;
class MidGameStaticShopData;
class PickupObject;
class PlayerController;
class ShopItemController;
enum class TombrelFlags : int;

ENUM(BaseShopControllerAdditionalShopType, NONE = 0, GOOP = 1, BLANK = 2, KEY = 3, CURSE = 4, TRUCK = 5, FOYER_META = 6,
     BLACKSMITH = 7, THIEFRAT_SHORTCUT = 8);
ENUM(BaseShopControllerShopState, Default = 0, GunDrawn = 1, Hostile = 2, PreTeleportAway = 3, TeleportAway = 4,
     Gone = 5, RefuseService = 6);

// A shop: its stock, its keeper, and what happens to those who steal or shoot.
class BaseShopController : public DungeonPlaceableBehaviour, public IPlaceConfigurable {
public:
    using AdditionalShopType = BaseShopControllerAdditionalShopType;
    using ShopState = BaseShopControllerShopState;

    AdditionalShopType baseShopType = AdditionalShopType::NONE;
    bool FoyerMetaShopForcedTiers = false;
    bool IsBeetleMerchant = false;
    Ref<GameObject> ExampleBlueprintPrefab;
    Ref<GenericLootTable> shopItems;
    std::vector<Ref<Transform>> spawnPositions;
    Ref<GenericLootTable> shopItemsGroup2;
    std::vector<Ref<Transform>> spawnPositionsGroup2;
    float spawnGroupTwoItem1Chance = 0.5f;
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

    // A player of this peer, or of the other one, has fired here.
    void NetPlayerFired();
    void DoPlayerFired();

    void WhenStarted() override;
    void EachFrame() override;
    void WhenDestroyed() override;

protected:
    virtual void DoSetup();

    ShopState m_state = ShopState::Default;
    OverridableBool m_capableOfBeingStolenFrom{false};
    bool m_wasCaughtStealing = false;
};
