/*
 * Lets the helicopter pass over the players and steers it along a swaying path. Each Update moves
 * a timer on, works out a goal from it and from the highest living player, and stores the velocity
 * that leads there in OverridePathVelocity. Upkeep clears that velocity again, so it has to be set
 * anew.
 */
#include "actors/AIActor.h"
#include "actors/HealthHaver.h"
#include "ai/MovementBehaviorBase.h"
#include "core/CollisionLayer.h"
#include "core/OrvikTime.h"
#include "dungeon/RoomHandler.h"
#include "engine/math/Mathf.h"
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
class HelicopterSeekTargetBehavior : public MovementBehaviorBase {
public:
    // Relative to the lower left corner of the room, with the players on its lower edge.
    Vector2 minPoint;
    Vector2 maxPoint;
    // Both parts must be above 0, since Sway divides by them.
    Vector2 period;      // seconds from one to the other
    float MaxSpeed = 6;  // no limit below 0

    void Start() override {
        MovementBehaviorBase::Start();
        // The velocity is reckoned for a single frame, so it has to be renewed on every one.
        m_updateEveryFrame = true;
    }

    void Upkeep() override {
        MovementBehaviorBase::Upkeep();
        m_aiActor->OverridePathVelocity.reset();
    }

    BehaviorResult Update() override {
        m_timer += m_deltaTime;
        const Vector2 corner = m_aiActor->parentRoom->area->UnitBottomLeft();
        const Vector2 goal = corner + Vector2(Sway(minPoint.x, maxPoint.x, period.x),
                                              Sway(minPoint.y, maxPoint.y, period.y) + Lift(corner.y));
        Vector2 velocity;
        // While time stands still the velocity stays zero, which avoids a division by zero.
        if (m_deltaTime > 0 && OrvikTime::DeltaTime() > 0)
            velocity = (goal - m_aiActor->specRigidbody()->UnitCenter()) / OrvikTime::DeltaTime();
        // Being 0.3 units off in a frame of 0.02 s asks for a speed of 15, which is cut to 6; the
        // direction is kept.
        if (MaxSpeed >= 0 && velocity.Magnitude() > MaxSpeed) velocity = velocity.Normalized() * MaxSpeed;
        m_aiActor->OverridePathVelocity = velocity;
        return BehaviorResult::Continue;
    }

private:
    // Goes there and back, slowing at both ends. From 0 to 10 with a time of 2, the timer gives 5
    // at 1, 10 at 2 and 5 again at 3.
    float Sway(float from, float to, float time) const {
        return Mathf::SmoothStep(from, to, Mathf::PingPong(m_timer, time) / time);
    }

    // Height of the highest living player above the room's lower edge, never negative: an edge at
    // 20 and players at 23 and 26 give 6.
    static float Lift(float bottom) {
        float height = 0;
        for (const PlayerController* player : GameManager::Instance()->AllPlayers())
            if (player && player->healthHaver()->IsAlive())
                height = std::max(height, player->specRigidbody()->UnitCenter().y);
        return std::max(0.0f, height - bottom);
    }

    float m_timer = 0;
};
CLASS(HelicopterSeekTargetBehavior, MovementBehaviorBase, minPoint, maxPoint, period, MaxSpeed);
