#pragma once
#include <list>

#include "bosses/RozidivuvaSegment.h"

class RozidivuvaBodyController;
class RozidivuvaBodyPickupController;

// The snake's head. It eats what it finds, and grows.
class RozidivuvaHeadController : public RozidivuvaSegment {
public:
    Ref<RozidivuvaBodyPickupController> pickupPrefab;
    std::vector<Ref<RozidivuvaBodyController>> segmentPrefabs;  // from the head to the tail
    std::vector<int> segmentCounts;
    int startingSegments = 0;
    float initialSpawnDelay = 20;
    float minSpawnDelay = 20;
    float maxSpawnDelay = 40;
    float pickupHealthScaler = 1;
    float pickupLurchSpeed = 13;

    std::list<Ref<RozidivuvaSegment>> Body;  // from the head to the tail
    PooledLinkedList<Ref<RozidivuvaBodyPickupController>> AvailablePickups;
    bool CanPickup = false;
    bool IsMidPickup = false;              // while it bites, the body stays
    bool ReinitMovementDirection = false;  // the head is to choose its way afresh

    void Grow();
    void SpawnBodyPickup();
    void AddPickup(RozidivuvaBodyPickupController* pickup);
    void OnPostRigidbodyMovement();

    void WhenStarted() override;
    void EachFrame() override;
    void WhenDestroyed() override;
};
