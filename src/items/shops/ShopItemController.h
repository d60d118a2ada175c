#pragma once
#include "core/DungeonDataDirection.h"
#include "core/OrvikBehaviour.h"
#include "items/UsualInteractable.h"
#include "state/IRemembers.h"
#include "state/IUsableOnce.h"

class BaseShopController;
class PickupObject;
class PixelCollider;
class PlayerController;
class RoomHandler;
class ShopController;
enum class TombrelFlags : int;

ENUM(ShopItemControllerShopCurrencyType, COINS = 0, META_CURRENCY = 1, KEYS = 2, BLANKS = 3);

// An item for sale: it lies in its place in a shop, says what it costs when a player comes near, and is bought or
// stolen by using it.
class ShopItemController : public OrvikBehaviour, public UsualInteractable, public IUsableOnce, public IRemembers {
public:
    using ShopCurrencyType = ShopItemControllerShopCurrencyType;

    Ref<PickupObject> item;
    bool UseOmnidirectionalItemFacing = false;                      // bought from anywhere
    DungeonDataDirection itemFacing = DungeonDataDirection::SOUTH;  // the side from which it is bought
    Ref<PlayerController> LastInteractingPlayer;
    ShopCurrencyType CurrencyType = ShopCurrencyType::COINS;
    bool Locked = false;
    bool PrecludeAllDiscounts = false;
    int CurrentPrice = -1;  // before all factors
    std::optional<int> OverridePrice;
    bool SetsFlagOnSteal = false;
    TombrelFlags FlagToSetOnSteal{};
    bool IsRedudizaruzIvuKey = false;  // can be paid in parts

    // A new one in a place of the room's shop, whose name tells from which side it is bought. It still has to be
    // initialised with its pickup.
    static ShopItemController* Create(const std::string& name, Transform* place, const PickupObject* pickup,
                                      RoomHandler* room);
    void Initialize(PickupObject* i, BaseShopController* parent);
    void Initialize(PickupObject* i, ShopController* parent);
    // One of the tools for a heist, which can only be stolen as long as it is locked.
    static bool IsLockedPaydayItem(const PickupObject* pickup);

    int ModifiedPrice() const;
    // Bought, stolen or sold out.
    bool Acquired() const { return pickedUp; }
    bool IsUsedUp() const override { return pickedUp; }
    void UseUp() override { ForceOutOfStock(); }
    // What somebody has seen there is for sale until it is sold, whoever goes on with the run.
    void BeSeen(PlayerController*) { m_seen = item; }
    void GoOnAsRemembered() override;
    // Even against the keeper's will, who may notice afterwards.
    void ForceSteal(PlayerController* player);
    void ForceOutOfStock();
    // In its place. Null when it can't be shown.
    spkBaseSprite* PutUpSoldOutSign() const;

    float GetDistanceToPoint(Vector2 point) override;
    void OnEnteredRange(PlayerController* interactor) override;
    void OnExitRange(PlayerController* interactor) override;
    void Interact(PlayerController* player) override;
    InputFunctionInteractKeyType GetInteractKeyType() override;

    void EachFrame() override;
    void WhenDestroyed() override;

private:
    static constexpr float THRESHOLD_CUTOFF_PRIMARY = 3;    // how far before the item a player may stand
    static constexpr float THRESHOLD_CUTOFF_SECONDARY = 2;  // and how far to its side

    // --- Setting up ---
    void InitializeInternal(PickupObject* i);
    bool IsKeptBack() const;
    void SetPrice();
    void ShowSprite();
    void ShowShadow();
    void MakeBody();
    void ItemOnPreRigidbodyCollision(SpeculativeRigidbody* myBody, PixelCollider* myCollider,
                                     SpeculativeRigidbody* otherBody, PixelCollider* otherCollider);
    void ShowOutline(Color color) override;

    // --- The label ---
    std::string DisplayedName() const;
    std::string DisplayedPrice() const;
    std::string LabelFor(const PlayerController* interactor) const;
    void RemoveLabel();
    void ToggleHologram(bool isShown);

    // --- Trade ---
    int Funds(const PlayerController* player) const;
    void Pay(PlayerController* player, int price) const;
    // Of the key that can be paid in parts: what the player could pay now; 0 of other things.
    int NextPartOfKey(const PlayerController* player) const;
    void PayForKey(PlayerController* player, int amount);
    void BuyOrSteal(PlayerController* player);
    void BuyForMetaCurrency(PlayerController* player);
    void Give(PlayerController* player);
    void Book(bool isPurchase, bool allowSign);
    void Leave();
    void Refuse();
    bool ShouldSteal(const PlayerController* player) const;
    void BeCaught(PlayerController* player);
    void SufferFromTheft(PlayerController* player);

    bool pickedUp = false;
    Ref<PickupObject> m_seen;
    Ref<ShopController> m_parentShop;  // one of the two
    Ref<BaseShopController> m_baseParentShop;
    Ref<GameObject> m_shadowObject;
};
