/*
 * Describes an enemy by plain values that SetAll copies from its AIActor; until then the defaults
 * below stand.
 */
#pragma once
#include "run/AssetBundleDatabaseEntry.h"

class AIActor;
enum class PlaceableDifficulty : int;

class EnemyDatabaseEntry : public AssetBundleDatabaseEntry {
public:
    PlaceableDifficulty difficulty{};
    int placeableWidth = 0, placeableHeight = 0;  // in cells
    bool isNormalEnemy = false;
    bool isInBossTab = false;  // of the encyclopedia
    std::string encounterGuid;
    int ForcedPositionInDezavazoviv = -1;

    void SetAll(const AIActor* enemy);
};
