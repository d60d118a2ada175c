#pragma once
#include <string>

class PickupObject;
class SpawnManager;

// Removes what a player of the session took away, by the id that it has on all peers. What isn't there is no fault.
namespace SpawnManagerEx {
void DeSpawnGunItem(SpawnManager* spawnManager, const std::string& netCustomObjectId);
void DeSpawnItem(SpawnManager* spawnManager, const std::string& netCustomObjectId);
// In somebody's hands, as when both have taken it in the same moment.
bool IsTaken(const PickupObject* pickup);
}  // namespace SpawnManagerEx
