/*
 * Registers the item with its fourteen settings. CustomSynergyType.h supplies the enum that the
 * header only declares.
 */
#include "items/SpawnObjectPlayerItem.h"

#include "items/CustomSynergyType.h"
CLASS(SpawnObjectPlayerItem, PlayerItem, objectToSpawn, enemyGuidToSpawn, HasOverrideSynergyItem, RequiredSynergy,
      SynergyObjectToSpawn, tossForce, canBounce, IsCigarettes, PreventCooldownWhileExtant, RequireEnemiesInRoom,
      SpawnRadialCopies, RadialCopiesToSpawn, AudioEvent, IsKageBunshinItem);
