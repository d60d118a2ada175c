/*
 * Leads the snake: it holds the list of parts, lays the trail they follow, bites food and decides
 * which bullet contacts count. The physics engine calls it after the bodies have moved; the head
 * then records its new position, sends the segments along the trail and tests for a bite. Body,
 * with the head in front, and the links next and previous describe the same order, so Grow has to
 * change both. The collision handlers of all parts share m_collidedProjectiles.
 */
#include "bosses/serpent/RozidivuvaHeadController.h"

#include "actors/AIActor.h"
#include "actors/AIAnimator.h"
#include "actors/HealthHaver.h"
#include "bosses/serpent/RozidivuvaBodyController.h"
#include "bosses/serpent/RozidivuvaBodyPickupController.h"
#include "combat/shots/Projectile.h"
#include "core/OrvikTime.h"
#include "core/Vector2Extensions.h"
#include "dungeon/DungeonPlaceableBehaviour.h"
#include "dungeon/rooms/RoomHandler.h"
#include "engine/math/Random.h"
#include "physics/CollisionData.h"
#include "physics/PhysicsEngine.h"
#include "physics/PixelCollider.h"
#include "physics/SpeculativeRigidbody.h"
#include "run/GameManager.h"

CLASS(RozidivuvaHeadController, RozidivuvaSegment, pickupPrefab, segmentPrefabs, segmentCounts, startingSegments,
      initialSpawnDelay, minSpawnDelay, maxSpawnDelay, pickupHealthScaler, pickupLurchSpeed);

// Where the snake's food may appear.
class RozidivuvaPickupSpawnPoint : public DungeonPlaceableBehaviour {};
CLASS(RozidivuvaPickupSpawnPoint, DungeonPlaceableBehaviour);

void RozidivuvaHeadController::WhenStarted() {
    constexpr Vector2 kSpawnOffset(-0.3125f, 0);
    // Has to come before Grow, which counts Body less the head and inserts behind its first entry.
    Body.emplace_front(this);
    healthHaver()->bodyRigidbodies = {Ref(specRigidbody())};
    ListenToHits(specRigidbody());
    PhysicsEngine::Instance()->OnPostRigidbodyMovement.Add<&RozidivuvaHeadController::OnPostRigidbodyMovement>(this);
    for (int i = 0; i < startingSegments; ++i) Grow();
    // Two points from the start, because UpdatePath reads the second one without a test.
    m_path.AddLast(Center());
    m_path.AddLast(Center());
    m_spawnTimer = initialSpawnDelay;
    for (auto* point : aiActor()->parentRoom->GetComponentsAbsoluteInRoom<RozidivuvaPickupSpawnPoint>())
        m_pickupLocations.push_back(Vector2(point->transform()->Position()) + kSpawnOffset);
}

void RozidivuvaHeadController::EachFrame() {
    for (const RozidivuvaSegment* part : Body)
        if (part && part->specRigidbody())
            part->specRigidbody()->CollideWithOthers = specRigidbody()->CollideWithOthers;
    LookForPickups();
    // A bullet that touches no part any more is forgotten, and can hit again if it comes back. The
    // earlier tests guard Touches, which needs the bullet's collider.
    std::erase_if(m_collidedProjectiles, [this](const Ref<Projectile>& shot) {
        return !shot || !shot->gameObject()->IsActive() || !shot->specRigidbody()->PrimaryPixelCollider() ||
               !Touches(shot);
    });
}

void RozidivuvaHeadController::WhenDestroyed() {
    // When the game shuts down, the engine and the manager may be gone before the snake.
    if (PhysicsEngine::HasInstance())
        PhysicsEngine::Instance()->OnPostRigidbodyMovement.Remove<&RozidivuvaHeadController::OnPostRigidbodyMovement>(
            this);
    if (GameManager::HasInstance()) {
        for (const RozidivuvaSegment* part : Body)
            if (part && part != this) part->gameObject()->Destroy();
        for (const RozidivuvaBodyPickupController* pickup : AvailablePickups)
            if (pickup) pickup->gameObject()->Destroy();
        // A bitten pickup has already left AvailablePickups, so the loop above doesn't reach it.
        if (PickupInMouth) PickupInMouth->aiActor()->EraseFromExistence(true);
    }
    RozidivuvaSegment::WhenDestroyed();
}

// --- The body ---

GameObject* RozidivuvaHeadController::NextSegmentTemplate() const {
    // New segments enter right behind the head, so the first ones grown end up at the tail, and
    // the counts are used from the back. With counts {4, 3, 2} segments 1 and 2 take prefab 2,
    // segments 3 to 5 prefab 1, and later ones prefab 0.
    int left = static_cast<int>(Body.size()) - 1;
    for (size_t i = segmentCounts.size(); i-- > 0;)
        if ((left -= segmentCounts[i]) < 0) return segmentPrefabs[i]->gameObject();
    return segmentPrefabs[0]->gameObject();
}

void RozidivuvaHeadController::Grow() {
    auto* segment = GameObject::Instantiate(NextSegmentTemplate())->GetComponent<RozidivuvaBodyController>();
    segment->Place(Center());
    segment->Init(this);
    segment->next = next;
    segment->previous = this;
    // Here next is still the old first segment, so this has to come before it is replaced.
    if (next) next->previous = segment;
    next = segment;
    Body.emplace(std::next(Body.begin()), segment);
    healthHaver()->bodyRigidbodies.emplace_back(segment->specRigidbody());
    ListenToHits(segment->specRigidbody());
}

void RozidivuvaHeadController::OnPostRigidbodyMovement() {
    if (!IsEnabled() || IsMidPickup) return;
    MoveBody();
    if (next) aiAnimator()->SetFacingDirection(ToAngle(Center() - Vector2(next->center->Position())));
    for (auto* node = AvailablePickups.First(); node;) {
        // Read before the node may be removed, as it can't lead on afterwards.
        auto* following = node->Next();
        const Ref<RozidivuvaBodyPickupController> pickup = node->Value;
        const bool isBitten =
            pickup && CanPickup &&
            specRigidbody()->HitboxPixelCollider()->Overlaps(pickup->specRigidbody()->HitboxPixelCollider());
        if (!pickup || isBitten) AvailablePickups.Remove(node, true);
        if (isBitten) {
            StartRoutine(PickupCR(pickup));
            // One bite at a time, and the routine just started may change the list that this loop
            // walks.
            return;
        }
        node = following;
    }
}

void RozidivuvaHeadController::MoveBody() {
    UpdatePath(Center());
    if (next) next->UpdatePosition(m_path, m_path.First(), 0, 0);
}

// A point about every half unit; the newest one moves with the head.
void RozidivuvaHeadController::UpdatePath(Vector2 newPosition) {
    constexpr float kPointDistance = 0.5f;
    // The first node still holds the head's last position, so this is how far it has moved since,
    // and how much farther back on the trail each segment now lies.
    const float way = Vector2::Distance(newPosition, m_path.First()->Value);
    for (RozidivuvaSegment* part : Body)
        if (part && part != this) part->PathDist += way;
    // This length is from the call before. At 0.2 a call, a fresh point gets 0.2, 0.4 and then 0.6
    // away from the one behind it; the fourth call leaves it there and adds a new one.
    if (m_pathSegmentLength > kPointDistance)
        m_path.AddFirst(newPosition);
    else
        m_path.First()->Value = newPosition;
    m_pathSegmentLength = Vector2::Distance(m_path.First()->Value, m_path.First()->Next()->Value);
}

// The node has to be on the trail, or the loop finds no end. The last segment passes the older end
// of its stretch, so at least two points remain.
void RozidivuvaHeadController::ForgetPathAfter(const PooledLinkedListNode<Vector2>* node) {
    while (m_path.Last() != node) m_path.RemoveLast();
}

// --- Hits: a bullet that passes through several parts hurts once ---

void RozidivuvaHeadController::ListenToHits(SpeculativeRigidbody* part) {
    part->OnPreRigidbodyCollision.Add<&RozidivuvaHeadController::OnPreRigidbodyCollision>(this);
    part->OnRigidbodyCollision.Add<&RozidivuvaHeadController::OnRigidbodyCollision>(this);
}

void RozidivuvaHeadController::OnPreRigidbodyCollision(SpeculativeRigidbody*, PixelCollider*,
                                                       SpeculativeRigidbody* other, PixelCollider*) {
    const auto& inside = m_collidedProjectiles;
    // The first contact goes through and is recorded by OnRigidbodyCollision; while the bullet
    // stays listed, contacts with whichever part are skipped.
    if (other->projectile() && std::find(inside.begin(), inside.end(), other->projectile()) != inside.end())
        PhysicsEngine::SkipCollision = true;
}

void RozidivuvaHeadController::OnRigidbodyCollision(CollisionData* collision) {
    if (Projectile* shot = collision->OtherRigidbody->projectile()) m_collidedProjectiles.emplace_back(shot);
}

bool RozidivuvaHeadController::Touches(const Projectile* projectile) const {
    const PixelCollider* shot = projectile->specRigidbody()->PrimaryPixelCollider();
    return std::ranges::any_of(Body, [shot](const Ref<RozidivuvaSegment>& part) {
        return part && part->specRigidbody() &&
               std::ranges::any_of(part->specRigidbody()->PixelColliders, [shot](const Ref<PixelCollider>& shape) {
                   return shape->Enabled && shape->Overlaps(shot);
               });
    });
}
