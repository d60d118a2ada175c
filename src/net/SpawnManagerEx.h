#pragma once
#include <string>

class SpawnManager;

// Removes what a player of the session took away, by the id that it has on all peers. What isn't there is no fault.
namespace SpawnManagerEx {
void DeSpawnGunItem(SpawnManager* spawnManager, const std::string& netCustomObjectId);
void DeSpawnItem(SpawnManager* spawnManager, const std::string& netCustomObjectId);
}  // namespace SpawnManagerEx
