/*
 * Holds the settings of a player item that spawns an object or an enemy; it adds no methods to
 * PlayerItem.
 */
#pragma once
#include "items/PlayerItem.h"

// With its underlying type given, the enum can be a field without its header.
enum class CustomSynergyType : int;

// Sets something down, or throws it.
class SpawnObjectPlayerItem : public PlayerItem {
public:
    Ref<GameObject> objectToSpawn;
    std::string enemyGuidToSpawn;  // instead of the object
    bool HasOverrideSynergyItem = false;
    // Starts as the enumerator with value 0, whichever that is.
    CustomSynergyType RequiredSynergy{};
    Ref<GameObject> SynergyObjectToSpawn;
    float tossForce = 0;
    bool canBounce = true;
    bool IsCigarettes = false;
    bool PreventCooldownWhileExtant = false;
    bool RequireEnemiesInRoom = false;
    bool SpawnRadialCopies = false;
    int RadialCopiesToSpawn = 1;
    std::string AudioEvent;
    bool IsKageBunshinItem = false;
};
