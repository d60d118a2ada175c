/*
 * Registers ShopItemController without naming any fields to CLASS, and defines what players and
 * shops call on an item for sale. Apart from the kind of interact key, each method consists of a
 * call to NotBuiltYet().
 */
#include "items/ShopItemController.h"

#include "input/InputFunctionInteractKeyType.h"
CLASS(ShopItemController, OrvikBehaviour);

void ShopItemController::Initialize(PickupObject* i, BaseShopController* parent) { NotBuiltYet(); }
void ShopItemController::Initialize(PickupObject* i, ShopController* parent) { NotBuiltYet(); }
int ShopItemController::ModifiedPrice() const { return NotBuiltYet(); }
void ShopItemController::ForceSteal(PlayerController* player) { NotBuiltYet(); }
void ShopItemController::ForceOutOfStock() { NotBuiltYet(); }
float ShopItemController::GetDistanceToPoint(Vector2 point) { return NotBuiltYet(); }
void ShopItemController::OnEnteredRange(PlayerController* interactor) { NotBuiltYet(); }
void ShopItemController::OnExitRange(PlayerController* interactor) { NotBuiltYet(); }
void ShopItemController::Interact(PlayerController* interactor) { NotBuiltYet(); }
// The answer is the same whatever the state of the item: neither CurrencyType nor Locked nor
// pickedUp is looked at.
InputFunctionInteractKeyType ShopItemController::GetInteractKeyType() { return InputFunctionInteractKeyType::Buy; }
