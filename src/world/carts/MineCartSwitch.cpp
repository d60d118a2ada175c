/*
 * Listens for collisions on its body and, when the other body is a projectile, flips the
 * alternate-track flag of each PathMover in its room.
 */
#include "dungeon/DungeonPlaceableBehaviour.h"
#include "dungeon/rooms/RoomHandler.h"
#include "physics/CollisionData.h"
#include "physics/SpeculativeRigidbody.h"
#include "world/carts/PathMover.h"

// Each shot that hits it sends all that follow paths in its room along the other track.
class MineCartSwitch : public DungeonPlaceableBehaviour {
public:
    void WhenStarted() override {
        specRigidbody()->OnRigidbodyCollision.Add<&MineCartSwitch::HandleRigidbodyCollision>(this);
    }

private:
    void HandleRigidbodyCollision(CollisionData* rigidbodyCollision) {
        const SpeculativeRigidbody* other = rigidbodyCollision->OtherRigidbody;
        const RoomHandler* room = other && other->projectile() ? GetAbsoluteParentRoom() : nullptr;
        if (!room) return;
        // The flag is inverted, not set, so movers that differ go on differing. A mover changes
        // tracks only when it next reaches a node.
        for (PathMover* mover : room->GetComponentsInRoom<PathMover>())
            mover->IsUsingAlternateTargets = !mover->IsUsingAlternateTargets;
    }
};
CLASS(MineCartSwitch, DungeonPlaceableBehaviour);
