/*
 * Turns coin ids into prefabs. The getters share FindCoin, which asks the pickup database anew at
 * each call, so a changed id counts from the next call on.
 */
#include "dungeon/GenericCurrencyDropSettings.h"

#include "items/PickupObject.h"
#include "run/PickupObjectDatabase.h"

RECORD(GenericCurrencyDropSettings, bronzeCoinId, silverCoinId, goldCoinId, metaCoinId, blackPhantomCoinDropChances);

// An id for which the database has no pickup gives null, so callers have to check.
static GameObject* FindCoin(int id) {
    const PickupObject* pickup = PickupObjectDatabase::GetById(id);
    return pickup ? pickup->gameObject() : nullptr;
}

GameObject* GenericCurrencyDropSettings::bronzeCoinPrefab() const { return FindCoin(bronzeCoinId); }
GameObject* GenericCurrencyDropSettings::silverCoinPrefab() const { return FindCoin(silverCoinId); }
GameObject* GenericCurrencyDropSettings::goldCoinPrefab() const { return FindCoin(goldCoinId); }
GameObject* GenericCurrencyDropSettings::metaCoinPrefab() const { return FindCoin(metaCoinId); }
