/*
 * Feeds the snake: pickups are put in the room, and eating one heals the head and adds to its
 * body. LookForPickups decides when, FindPlaceForPickup where, and SpawnBodyPickup hands the new
 * creature to AddPickup, which enters it in AvailablePickups. That list holds the spawn clock
 * still and keeps new pickups away from old ones. PickupCR is the bite, a routine over many frames
 * that moves the head by two calls of Lurch.
 */
#include "actors/AIActor.h"
#include "actors/AIActorBuffEffect.h"
#include "actors/AIAnimator.h"
#include "actors/HealthHaver.h"
#include "ai/BehaviorSpeculator.h"
#include "ai/Footprint.h"
#include "bosses/serpent/RozidivuvaBodyController.h"
#include "bosses/serpent/RozidivuvaBodyPickupController.h"
#include "bosses/serpent/RozidivuvaHeadController.h"
#include "core/OrvikTime.h"
#include "core/OrvikUtility.h"
#include "core/Vector2Extensions.h"
#include "dungeon/rooms/RoomHandler.h"
#include "engine/math/Random.h"
#include "physics/PixelCollider.h"
#include "physics/SpeculativeRigidbody.h"
#include "render/spkBaseSprite.h"

// From time to time, and whenever it has lost another fifth of its health.
void RozidivuvaHeadController::LookForPickups() {
    constexpr float kNextThreshold = 0.2f;
    if (!aiActor()->IsEnabled()) return;
    // One call makes at most one pickup, and either cause renews the clock and lowers the
    // threshold. At 0.5 health with the threshold at 0.8, this call spawns and leaves 0.6, the
    // next spawns again and leaves 0.4, and then the clock decides.
    if (m_spawnTimer <= 0 || healthHaver()->GetCurrentHealthPercentage() < m_nextSpawnHealthThreshold) {
        SpawnBodyPickup();
        m_spawnTimer = Random::Range(minSpawnDelay, maxSpawnDelay);
        m_nextSpawnHealthThreshold -= kNextThreshold;
    }
    // The clock stands while a pickup is in the list, so a delay counts from when the list is
    // empty.
    if (AvailablePickups.Count() == 0) m_spawnTimer -= OrvikTime::DeltaTime();
}

std::optional<Vector2> RozidivuvaHeadController::FindPlaceForPickup() const {
    constexpr float kDistance = 3;
    std::vector<Vector2> places = m_pickupLocations;
    for (const RozidivuvaBodyPickupController* pickup : AvailablePickups)
        std::erase_if(places, [pickup](Vector2 place) {
            return pickup && Vector2::Distance(pickup->center->Position(), place) < kDistance;
        });
    if (!places.empty()) return OrvikUtility::RandomElement(places);

    // With no fixed place left, a free 2 by 2 patch of floor on the screen will do; nullopt tells
    // the caller that there is none.
    const IntVector2 size(2, 2);
    const Footprint::ScreenCells screen = Footprint::ScreenCells::Of(*aiActor());
    auto cell = aiActor()->parentRoom->GetRandomAvailableCell(size, CellTypes::FLOOR, false, [&](IntVector2 corner) {
        return screen.Contain(corner, size) && !Footprint::HasTopWall(corner, size);
    });
    return cell ? std::optional(cell->ToVector2()) : std::nullopt;
}

void RozidivuvaHeadController::SpawnBodyPickup() {
    constexpr Vector3 kOffset(1.25f, 0, 0);
    const Vector2 place = FindPlaceForPickup().value_or(Vector2(transform()->Position()));
    AIActor* creature = AIActor::Spawn(pickupPrefab->aiActor(), place, aiActor()->parentRoom);
    if (!creature) return;  // the other peer is told of the host's
    creature->transform()->SetPosition(creature->transform()->Position() + kOffset);
    // The transform was moved by hand, so the physics body is set up anew at the shifted place.
    creature->specRigidbody()->Reinitialize();
    AddPickup(creature->GetComponent<RozidivuvaBodyPickupController>());
}

void RozidivuvaHeadController::AddPickup(RozidivuvaBodyPickupController* pickup) {
    AvailablePickups.AddLast(pickup);
    specRigidbody()->RegisterSpecificCollisionException(pickup->specRigidbody());
}

// --- The bite ---

Routine RozidivuvaHeadController::PickupCR(Ref<RozidivuvaBodyPickupController> pickup) {
    constexpr float kFarther = 0.25f, kBack = 0.5f;
    const Vector2 place = pickup->center->Position();
    IsMidPickup = true;
    PickupInMouth = pickup;
    aiActor()->BehaviorVelocity = {};
    aiAnimator()->PlayUntilCancelled("bite_open");
    aiAnimator()->LockFacingDirection = true;
    aiAnimator()->SetFacingDirection(ToAngle(place - Center()));
    pickup->aiAnimator()->PlayUntilCancelled("fear");
    pickup->behaviorSpeculator()->InterruptAndDisable();
    while (aiAnimator()->IsPlaying("bite_open")) co_await NextFrame();
    // The pickup may be gone after the wait; then the mouth closes with no healing and no growth.
    if (!pickup) {
        aiAnimator()->PlayUntilFinished("bite_close");
        IsMidPickup = false;
        co_return;
    }

    // Keeps it from dying before it is swallowed. Its remaining health sets the healing: 30 left
    // with a scaler of 1 gives 30.
    pickup->healthHaver()->minimumHealth = 1;
    healthHaver()->ApplyHealing(pickupHealthScaler * pickup->healthHaver()->GetCurrentHealth());
    Grow();
    next->aiAnimator()->PlayUntilFinished("intro");
    pickup->specRigidbody()->SetEnabled(false);
    sprite()->AttachRenderer(pickup->sprite());
    pickup->sprite()->HeightOffGround = -0.1f;
    sprite()->UpdateZDepth();

    // The place was noted before the mouth opened, so the lurch doesn't depend on the pickup any
    // more. From 2 units away the head travels 2.25.
    const Vector2 way = place - Center();
    aiAnimator()->PlayUntilCancelled("bite_close");
    co_await Lurch(way + way.Normalized() * kFarther, pickup);
    if (pickup) {
        aiActor()->ApplyEffect(pickup->buffEffect);
        pickup->gameObject()->Destroy();
    }
    co_await Lurch(way.Normalized() * -kBack, nullptr);

    MoveBody();
    while (aiAnimator()->IsPlaying("bite_close")) co_await NextFrame();
    aiAnimator()->EndAnimationIf("bite_close");
    IsMidPickup = false;
    ReinitMovementDirection = true;
}

// Ends in time where a wall is in the way. What it swallows gets smaller.
Routine RozidivuvaHeadController::Lurch(Vector2 way, Ref<RozidivuvaBodyPickupController> pickup) {
    constexpr float kPatience = 0.4f, kSwallowed = 0.6f, kSmaller = 0.7f;
    const float planned = way.Magnitude() / pickupLurchSpeed;
    SpeculativeRigidbody* body = specRigidbody();
    body->PathTarget = PixelCollider::ToCollisionVector(body->Position().UnitPosition().x + way.x,
                                                        body->Position().UnitPosition().y + way.y);
    body->PathSpeed = pickupLurchSpeed;
    body->PathMode = true;
    // PathMode going off ends the wait early, and the extra 0.4 seconds bound it when the target
    // can't be reached. For 2.25 units at speed 13, planned is about 0.17 seconds, and the pickup
    // shrinks after about 0.10.
    for (float time = 0; body->PathMode && time < planned + kPatience; time += OrvikTime::DeltaTime()) {
        if (pickup && time > planned * kSwallowed) pickup->transform()->SetLocalScale(Vector3::One() * kSmaller);
        co_await NextFrame();
    }
    body->PathMode = false;
}
