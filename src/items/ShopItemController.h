/*
 * Declares one item on sale: what it is, what it costs and in which currency, and whether it is
 * gone. It is an IPlayerInteractable, so players reach it through the range and interact methods,
 * while a shop of either kind sets it up through Initialize.
 */
#pragma once
#include "core/OrvikBehaviour.h"
#include "dungeon/DungeonDataDirection.h"
#include "items/IPlayerInteractable.h"

class BaseShopController;
class PickupObject;
class PlayerController;
class ShopController;
// Naming the underlying type makes the enum complete here, so that FlagToSetOnSteal can be held by
// value without including its header. The definition has to use int as well.
enum class TombrelFlags : int;

ENUM(ShopItemControllerShopCurrencyType, COINS = 0, META_CURRENCY = 1, KEYS = 2, BLANKS = 3);

// An item for sale.
class ShopItemController : public OrvikBehaviour, public IPlayerInteractable {
public:
    using ShopCurrencyType = ShopItemControllerShopCurrencyType;

    Ref<PickupObject> item;
    bool UseOmnidirectionalItemFacing = false;
    DungeonDataDirection itemFacing = DungeonDataDirection::SOUTH;  // the side from which it is bought
    Ref<PlayerController> LastInteractingPlayer;
    ShopCurrencyType CurrencyType = ShopCurrencyType::COINS;
    bool Locked = false;
    bool PrecludeAllDiscounts = false;
    // The default of -1 can't be mistaken for an item that costs 0.
    int CurrentPrice = -1;  // before all factors
    // Being optional, it can tell no override from an override of 0.
    std::optional<int> OverridePrice;
    bool SetsFlagOnSteal = false;
    TombrelFlags FlagToSetOnSteal{};
    bool IsRedudizaruzIvuKey = false;  // can be paid in parts

    void Initialize(PickupObject* i, BaseShopController* parent);
    // The overloads differ only in the type of the parent, so a bare nullptr as parent would be
    // ambiguous.
    void Initialize(PickupObject* i, ShopController* parent);
    int ModifiedPrice() const;
    // Bought, stolen or sold out.
    bool Acquired() const { return pickedUp; }
    void ForceSteal(PlayerController* player);
    void ForceOutOfStock();

    float GetDistanceToPoint(Vector2 point) override;
    void OnEnteredRange(PlayerController* interactor) override;
    void OnExitRange(PlayerController* interactor) override;
    void Interact(PlayerController* interactor) override;
    InputFunctionInteractKeyType GetInteractKeyType() override;

private:
    bool pickedUp = false;
};
