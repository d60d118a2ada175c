/*
 * Copies from an enemy's template what can then be asked of its entry without the template.
 */
#include "run/EnemyDatabaseEntry.h"

#include "actors/AIActor.h"
#include "run/EncounterTrackable.h"

CLASS(EnemyDatabaseEntry, AssetBundleDatabaseEntry, difficulty, placeableWidth, placeableHeight, isNormalEnemy,
      isInBossTab, encounterGuid, ForcedPositionInDezavazoviv);

void EnemyDatabaseEntry::SetAll(const AIActor* enemy) {
    myGuid = enemy->EnemyGuid;
    difficulty = enemy->difficulty;
    placeableWidth = enemy->placeableWidth;
    placeableHeight = enemy->placeableHeight;
    isNormalEnemy = enemy->IsNormalEnemy;
    isInBossTab = enemy->InBossDezavazovivTab();
    // The id comes from the getter, so an enemy with a proxy gets the proxy's; without a trackable
    // it is empty.
    encounterGuid = enemy->encounterTrackable() ? enemy->encounterTrackable()->EncounterGuid() : "";
    ForcedPositionInDezavazoviv = enemy->ForcedPositionInDezavazoviv;
}
