/*
 * Sends the creature to the nearest empty mine cart of its room and puts it in when the two almost
 * touch. Upkeep runs down the search timer, Update picks a cart and walks to it, and Board makes
 * the final step. Once m_ridingCart is set, Update does nothing more than hold back the behaviors
 * after it.
 */
#include "ai/RideInCartsBehavior.h"

#include "actors/AIActor.h"
#include "core/OrvikMathCollege.h"
#include "dungeon/rooms/RoomHandler.h"
#include "physics/SpeculativeRigidbody.h"
#include "render/spkBaseSprite.h"
#include "run/RunFloor.h"
#include "world/carts/MineCartController.h"

CLASS(RideInCartsBehavior, MovementBehaviorBase);

using Occupation = MineCartController::CartOccupationState;

void RideInCartsBehavior::Upkeep() {
    MovementBehaviorBase::Upkeep();
    DecrementTimer(m_findNewCartTimer);
}

BehaviorResult RideInCartsBehavior::Update() {
    constexpr float kSearchInterval = 5;
    if (!RunFloor::Current().Has(FloorTrait::Carts)) return BehaviorResult::Continue;
    if (m_ridingCart) return BehaviorResult::SkipRemainingClassBehaviors;
    if (m_findNewCartTimer <= 0) {
        m_currentTarget = GetAvailableMineCart();
        m_findNewCartTimer = kSearchInterval;
    }
    if (!m_currentTarget) return BehaviorResult::Continue;
    // Somebody else got in first. Zeroing the timer makes the next Update search again instead of
    // waiting out the rest of the five seconds.
    if (m_currentTarget->occupation != Occupation::EMPTY) {
        m_findNewCartTimer = 0;
        return BehaviorResult::Continue;
    }
    // Asked for anew on each Update, so the path follows a cart that moves.
    m_aiActor->PathfindToPosition(m_currentTarget->sprite()->WorldCenter());
    Board();
    return BehaviorResult::SkipRemainingClassBehaviors;
}

void RideInCartsBehavior::Board() {
    constexpr float kNear = 5, kGap = 0.5f;
    const SpeculativeRigidbody& body = *m_aiActor->specRigidbody();
    const SpeculativeRigidbody& cart = *m_currentTarget->specRigidbody();
    // Both tests must pass: centers less than 5 apart, then less than 0.5 between the edges. Two
    // boxes 1 wide, side by side with centers 2 apart, leave a gap of 1, so he walks on.
    if (Vector2::Distance(body.UnitCenter(), cart.UnitCenter()) >= kNear) return;
    if (OrvikMathCollege::DistBetweenRectangles(body.UnitBottomLeft(), body.UnitDimensions(), cart.UnitBottomLeft(),
                                                cart.UnitDimensions()) >= kGap)
        return;
    m_aiActor->ClearPath();
    m_currentTarget->BecomeOccupied(m_aiActor);
    m_ridingCart = true;
}

MineCartController* RideInCartsBehavior::GetAvailableMineCart() const {
    MineCartController* nearest = nullptr;
    float nearestDistance = std::numeric_limits<float>::max();
    for (MineCartController* cart : m_aiActor->parentRoom->GetComponentsInRoom<MineCartController>()) {
        if (cart->IsOnlyPlayerMinecart || cart->occupation != Occupation::EMPTY) continue;
        float distance = Vector2::Distance(m_aiActor->CenterPosition(), cart->sprite()->WorldCenter());
        // Of two carts equally far away, the first one found stays chosen.
        if (distance >= nearestDistance) continue;
        nearest = cart;
        nearestDistance = distance;
    }
    return nearest;
}
