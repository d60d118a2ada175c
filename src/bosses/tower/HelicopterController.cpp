#include "actors/HealthHaver.h"
#include "bosses/common/SwayBehavior.h"
#include "core/CollisionLayer.h"
#include "physics/SpeculativeRigidbody.h"
#include "player/PlayerController.h"
#include "run/GameManager.h"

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
    float Lift(float roomBottom) const override {
        float height = 0;
        for (const PlayerController* player : GameManager::Instance()->AllPlayers())
            if (player && player->healthHaver()->IsAlive())
                height = std::max(height, player->specRigidbody()->UnitCenter().y);
        return std::max(0.0f, height - roomBottom);
    }
};
CLASS(HelicopterSeekTargetBehavior, SwayBehavior);
