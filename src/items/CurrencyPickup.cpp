/*
 * Registers a pickup with its value, bloop sprite and meta flag.
 */
#include "items/CurrencyPickup.h"

CLASS(CurrencyPickup, PickupObject, currencyValue, overrideBloopSpriteName, IsMetaCurrency);

void CurrencyPickup::Pickup(PlayerController* player) { NotBuiltYet(); }
