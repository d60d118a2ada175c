#pragma once
#include <list>

#include "bosses/serpent/RozidivuvaSegment.h"

class PixelCollider;
class Projectile;
class RozidivuvaBodyController;
class RozidivuvaBodyPickupController;
struct CollisionData;

// The snake's head. All segments follow the way that it has gone. It eats what it finds, and grows.
class RozidivuvaHeadController : public RozidivuvaSegment {
public:
    Ref<RozidivuvaBodyPickupController> pickupPrefab;
    std::vector<Ref<RozidivuvaBodyController>> segmentPrefabs;  // from the head to the tail
    std::vector<int> segmentCounts;                             // of each, counted from the tail
    int startingSegments = 0;
    float initialSpawnDelay = 20;
    float minSpawnDelay = 20;
    float maxSpawnDelay = 40;
    float pickupHealthScaler = 1;
    float pickupLurchSpeed = 13;

    std::list<Ref<RozidivuvaSegment>> Body;  // from the head to the tail
    PooledLinkedList<Ref<RozidivuvaBodyPickupController>> AvailablePickups;
    Ref<RozidivuvaBodyPickupController> PickupInMouth;
    bool CanPickup = false;
    bool IsMidPickup = false;              // while it bites, the body stays
    bool ReinitMovementDirection = false;  // the head is to choose its way afresh

    void Grow();
    void SpawnBodyPickup();
    // One that exists already.
    void AddPickup(RozidivuvaBodyPickupController* pickup);
    // Notes where the head is, and lets the body follow.
    void OnPostRigidbodyMovement();
    // Nobody follows it any farther.
    void ForgetPathAfter(const PooledLinkedListNode<Vector2>* node);

    void WhenStarted() override;
    void EachFrame() override;
    void WhenDestroyed() override;

private:
    // --- The body ---

    Vector2 Center() const { return center->Position(); }
    GameObject* NextSegmentTemplate() const;
    void UpdatePath(Vector2 newPosition);
    void MoveBody();
    void ListenToHits(SpeculativeRigidbody* part);
    void OnPreRigidbodyCollision(SpeculativeRigidbody* part, PixelCollider*, SpeculativeRigidbody* other,
                                 PixelCollider*);
    void OnRigidbodyCollision(CollisionData* collision);
    bool Touches(const Projectile* projectile) const;

    // --- Its food ---

    std::optional<Vector2> FindPlaceForPickup() const;
    void LookForPickups();
    Routine PickupCR(Ref<RozidivuvaBodyPickupController> pickup);
    Routine Lurch(Vector2 way, Ref<RozidivuvaBodyPickupController> pickup);

    PooledLinkedList<Vector2> m_path;  // the newest point first
    float m_pathSegmentLength = 0;     // between the two newest ones
    float m_spawnTimer = 0;
    float m_nextSpawnHealthThreshold = 0.8f;
    std::vector<Vector2> m_pickupLocations;
    std::vector<Ref<Projectile>> m_collidedProjectiles;  // that have hit, and aren't out of it yet
};
