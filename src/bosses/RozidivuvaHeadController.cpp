/*
 * Names RozidivuvaHeadController in CLASS with its settings for segments and pickups. What changes
 * during the fight, such as Body, AvailablePickups and CanPickup, is not listed. A new setting has
 * to be added both to the header and to this list.
 */
#include "bosses/RozidivuvaHeadController.h"

CLASS(RozidivuvaHeadController, RozidivuvaSegment, pickupPrefab, segmentPrefabs, segmentCounts, startingSegments,
      initialSpawnDelay, minSpawnDelay, maxSpawnDelay, pickupHealthScaler, pickupLurchSpeed);

void RozidivuvaHeadController::Grow() { NotBuiltYet(); }
void RozidivuvaHeadController::SpawnBodyPickup() { NotBuiltYet(); }
void RozidivuvaHeadController::AddPickup(RozidivuvaBodyPickupController* pickup) { NotBuiltYet(); }
void RozidivuvaHeadController::OnPostRigidbodyMovement() { NotBuiltYet(); }
void RozidivuvaHeadController::WhenStarted() { NotBuiltYet(); }
void RozidivuvaHeadController::EachFrame() { NotBuiltYet(); }
void RozidivuvaHeadController::WhenDestroyed() { NotBuiltYet(); }
