#include "dungeon/GenericCurrencyDropSettings.h"

RECORD(GenericCurrencyDropSettings, bronzeCoinId, silverCoinId, goldCoinId, metaCoinId, blackPhantomCoinDropChances);

GameObject* GenericCurrencyDropSettings::bronzeCoinPrefab() const { return NotBuiltYet(); }
GameObject* GenericCurrencyDropSettings::silverCoinPrefab() const { return NotBuiltYet(); }
GameObject* GenericCurrencyDropSettings::goldCoinPrefab() const { return NotBuiltYet(); }
GameObject* GenericCurrencyDropSettings::metaCoinPrefab() const { return NotBuiltYet(); }
