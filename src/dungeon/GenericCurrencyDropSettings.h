/*
 * Keeps coins as pickup ids beside weighted drop chances, and looks up a prefab only when it is
 * asked for.
 */
#pragma once
#include "dungeon/WeightedIntCollection.h"

// The pickups that are coins.
struct GenericCurrencyDropSettings {
    // An id left at -1 is looked up like any other.
    int bronzeCoinId = -1;
    int silverCoinId = -1;
    int goldCoinId = -1;
    int metaCoinId = -1;
    WeightedIntCollection blackPhantomCoinDropChances;

    GameObject* bronzeCoinPrefab() const;
    GameObject* silverCoinPrefab() const;
    GameObject* goldCoinPrefab() const;
    GameObject* metaCoinPrefab() const;
};
