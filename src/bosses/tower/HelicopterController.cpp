#include "actors/AIActor.h"
#include "bosses/common/SwayBehavior.h"
#include "bosses/tower/HelicopterHeight.h"
#include "core/CollisionLayer.h"
#include "dungeon/cells/CellArea.h"
#include "dungeon/rooms/RoomHandler.h"
#include "physics/SpeculativeRigidbody.h"

// It hovers above the players.
class HelicopterController : public OrvikBehaviour {
public:
    void WhenStarted() override {
        specRigidbody()->AddCollisionLayerIgnoreOverride(
            CollisionMask::LayerToMask(CollisionLayer::PlayerHitBox, CollisionLayer::PlayerCollider));
    }
};
CLASS(HelicopterController, OrvikBehaviour);

// Rocks to and fro, and up and down, farther up than the upper player.
class HelicopterSeekTargetBehavior : public SwayBehavior {
    Vector2 PlaceFor(Vector2 onPath) const override {
        const float lift = HelicopterHeight::OfUpperPlayer() - m_aiActor->parentRoom->area->UnitBottom();
        return {onPath.x, HelicopterHeight::InRoom(*m_aiActor, onPath.y + std::max(0.0f, lift))};
    }
};
CLASS(HelicopterSeekTargetBehavior, SwayBehavior);
