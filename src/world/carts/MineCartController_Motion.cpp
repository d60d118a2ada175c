/*
 * Drives the cart along its track by setting the signed speed of its PathMover, where the sign is
 * the direction along the path. Rest, MoveCargo and MoveRiders each set the speed for one kind of
 * load; for players, ReadSteering brings local input and input from the session's record into one
 * form that HandlePlayerRiderInput acts on. HandlePushCarts hands speed on to carts ahead, and
 * HandleCornerReached deals with nodes, including the fall or the return at the end of the track.
 * The collision handlers let players roll in and knock others aside.
 */
#include "actors/AIActor.h"
#include "actors/HealthHaver.h"
#include "actors/KnockbackDoer.h"
#include "ai/Path.h"
#include "ai/Pathfinder.h"
#include "core/GameObjectExtensions.h"
#include "core/OrvikTime.h"
#include "core/OrvikUtility.h"
#include "dungeon/Dungeon.h"
#include "dungeon/Vector3Extensions_Cells.h"
#include "dungeon/cells/CellData.h"
#include "dungeon/prototypes/SerializedPath.h"
#include "engine/audio/Audio.h"
#include "engine/gfx/Layers.h"
#include "engine/math/Mathf.h"
#include "engine/math/Random.h"
#include "input/InputManagerEx.h"
#include "input/OrvikInput.h"
#include "input/TombrelActions.h"
#include "net/GameNetPortal.h"
#include "net/MineCartNbe.h"
#include "physics/CollisionData.h"
#include "physics/PhysicsEngine.h"
#include "physics/SpeculativeRigidbody.h"
#include "player/PlayerController.h"
#include "render/spkBaseSprite.h"
#include "run/GameManager.h"
#include "world/breakables/MinorBreakable.h"
#include "world/carts/MineCartController.h"
#include "world/carts/PathMover.h"

static constexpr float kSpeedDecay = 4;  // of a cart that nobody drives, in units a second in a second

// --- Speed ---

void MineCartController::ApplyVelocity(float speed) {
    if (!m_pathMover) m_pathMover = GetComponent<PathMover>();
    m_pathMover->Paused = false;
    m_pathMover->SetPathSpeed(std::max(MaxSpeed, m_pathMover->PathSpeed() + speed));
}

// It comes to a halt, but never on a wall.
void MineCartController::Rest() {
    m_first.elapsed = m_second.elapsed = 0;
    PathMover& mover = *m_pathMover;
    if (mover.PathSpeed() != 0) {
        mover.Paused = false;
        // A cart that HandlePushCarts has just pushed keeps the speed it was given for this frame.
        // Otherwise 10 units a second take 2.5 seconds to run out.
        if (!m_wasPushedThisFrame)
            mover.SetPathSpeed(Mathf::MoveTowards(mover.PathSpeed(), 0, kSpeedDecay * OrvikTime::DeltaTime()));
    }
    if (mover.PathSpeed() != 0 || mover.Paused) return;
    const CellData* cell = GetCell(IntXY(transform()->Position(), VectorConversions::Round).ToVector2());
    // The speed is zero at this point, so the push relies on Sign giving 1 for zero. The cart is
    // still paused for now; the next call finds a speed, lifts the pause and lets it roll on.
    if (!cell || cell->type == CellType::WALL) mover.SetPathSpeed(Mathf::Sign(mover.PathSpeed()) * MaxSpeed);
    mover.Paused = true;
}

float MineCartController::EasedSpeed(float elapsed) const {
    // Slow at both ends: with MaxSpeed 10 and TimeToMaxSpeed 2, half a second gives about 1.6, one
    // second 5, and two seconds or more 10.
    return Mathf::SmoothStep(0, MaxSpeed, Mathf::Clamp01(elapsed / TimeToMaxSpeed));
}

void MineCartController::MoveCargo(bool isPlayerNear) {
    m_pathMover->Paused = !isPlayerNear;
    if (!isPlayerNear) return;
    m_pathMover->SetPathSpeed(EasedSpeed(m_first.elapsed));
    m_first.elapsed += OrvikTime::DeltaTime();
    if (carriedCargo) return;
    // Evacuate breaks the cargo but does not change the occupation itself; this is where the cart
    // becomes empty once the cargo is gone.
    occupation = CartOccupationState::EMPTY;
    if (MineCartNbe* record = Record()) record->RemoveRider();
}

void MineCartController::MoveRiders() {
    m_pathMover->Paused = false;
    bool isSteered = occupation == CartOccupationState::PLAYER;
    // Takes off what a corner or a push has added above MaxSpeed. Steering comes later in the same
    // call, so it may exceed the bound again until the next frame.
    if (isSteered)
        m_pathMover->SetPathSpeed(Mathf::Clamp(m_pathMover->PathSpeed(), -MaxSpeed, MaxSpeed));
    else
        m_pathMover->SetPathSpeed(ForceActive ? MaxSpeed : EasedSpeed(std::max(m_first.elapsed, m_second.elapsed)));
    for (Seat* seat : {&m_first, &m_second})
        if (seat->rider) seat->elapsed += OrvikTime::DeltaTime();
    if (isSteered) {
        HandlePlayerRiderInput(m_first);
        HandlePlayerRiderInput(m_second);
    }
    // A seat without a rider counts as gone. If a rider's object has vanished, LeaveSeat still
    // gets its chance to clear the seat and to make the cart empty.
    auto isGone = [](const Seat& seat) { return !seat.rider || seat.rider->healthHaver()->IsDead(); };
    if (isGone(m_first)) Evacuate();
    if (isGone(m_second)) EvacuateSecondary();
}

// --- Steering ---

// The other peer's player steers through the session's record of the cart.
MineCartController::Steering MineCartController::ReadSteering(const PlayerController& rider) const {
    constexpr float kStick = 0.1f;
    // 2 is the number that TakeSeat records for a player who is not the primary one.
    if (MineCartNbe* record = Record(); record && record->whoInMineCart == 2) {
        const RiderInput input = record->TakeInput();
        Vector2 move = input.RecordMoveVector;
        return {input.RecordWasPressed, move, input.IsBrindlecrestInputValid,
                !input.IsUseRollBtnMode || move.Magnitude() > kStick};
    }
    if (!rider.AcceptingAnyInput()) return {};
    const OrvikInput* input = GameNetPortal::IsMultiplayerMode() ? OrvikInput::PrimaryPlayerInstance()
                                                                 : OrvikInput::GetInstanceForPlayer(rider.PlayerIDX);
    TombrelActions* actions = input->ActiveActions();
    if (!actions) return {};
    Vector2 move = actions->Move.Value();
    // Where rolling has its own button, the stick must be past 0.1 to give the roll a direction.
    // Otherwise mayRollOut is false and the rider only rolls inside the cart.
    return {actions->InteractAction.WasPressed(), move, rider.IsBrindlecrestInputValid(actions),
            !InputManagerEx::RollsByButton(rider) || move.Magnitude() > kStick};
}

void MineCartController::HandlePlayerRiderInput(Seat& seat) {
    auto* player = As<PlayerController>(seat.rider.Get());
    if (!player) return;
    player->ZeroVelocityThisFrame = true;
    // MoveRiders has already added this frame to elapsed, so this skips the first frame in the
    // seat: with frames of 0.02 seconds, elapsed is 0.02 on the first call and 0.04 on the next.
    // The press that got him in could otherwise get him out at once.
    if (seat.elapsed <= OrvikTime::DeltaTime()) return;
    Steering steering = ReadSteering(*player);
    if (steering.leaves && m_justRolledInTimer <= 0) {
        // Interact compares this with the current frame, so the same press does not put him back
        // in.
        FrameOfLeaving = Time::FrameCount();
        GetOut(seat, false);
        return;
    }
    if (&seat == &m_first || !m_first.rider) Accelerate(steering.move);
    if (!steering.rolls || player->WasPausedThisFrame) return;
    if (!steering.mayRollOut) return RollInside(*player);
    GetOut(seat, true);
    if (player->IsRemotePlayer() && occupation == CartOccupationState::EMPTY)  // he rolls once he hears of it
        BrakeBehind(steering.move);
}

// Whoever jumps off ahead pushes it back. It would come to stand around him, as if he sat in it again.
void MineCartController::BrakeBehind(Vector2 way) {
    constexpr float kSlant = 0.5f, kSpeedLeft = 2;
    const float speed = m_pathMover->PathSpeed();
    const Vector2 ahead = specRigidbody()->Velocity.Normalized();
    // 0.5 is the cosine of 60 degrees, so a jump that points further than that from the way ahead
    // leaves the speed alone.
    if (std::abs(speed) <= kSpeedLeft || Vector2::Dot(way.Normalized(), ahead) < kSlant) return;
    Audio::Post("Play_OBJ_minecart_brake_01", gameObject());
    m_pathMover->SetPathSpeed(Mathf::Sign(speed) * kSpeedLeft);
}

void MineCartController::Accelerate(Vector2 moveInput) {
    constexpr float kAcceleration = 15, kBrakeShare = 0.1f, kRollingShare = 0.3f;
    float speed = m_pathMover->PathSpeed(), share = std::abs(speed) / MaxSpeed;
    Vector2 axis = OrvikUtility::GetMajorAxis(m_pathMover->GetCurrentTargetPosition() - XY(transform()->Position()));
    // The change has the sign of the path, not of the screen. With speed -6, axis (-1, 0) and the
    // stick held left, the product is 1 and a frame of 0.02 seconds gives 1 * 15 * -1 * 0.02 =
    // -0.3, so the cart runs back faster at -6.3.
    float change = Vector2::Dot(moveInput, axis) * kAcceleration * Mathf::Sign(speed) * OrvikTime::DeltaTime();
    float sign = Mathf::Sign(change);
    // The sound needs a change against the motion at more than a tenth of MaxSpeed. Remembering
    // its sign keeps it from sounding again at each frame while the same direction is held.
    if (share > kBrakeShare && change != 0 && sign != m_lastAccelVector && sign != Mathf::Sign(speed)) {
        Audio::Post("Play_OBJ_minecart_brake_01", gameObject());
        m_lastAccelVector = sign;
    }
    speed += change;
    // From 0.3 of MaxSpeed upwards a cart without input rolls on undiminished; below that it slows
    // to a halt, from 2 units a second in half a second.
    if (change == 0 && share < kRollingShare)
        speed = Mathf::MoveTowards(speed, 0, kSpeedDecay * OrvikTime::DeltaTime());
    m_pathMover->SetPathSpeed(speed);
}

void MineCartController::RollInside(PlayerController& rider) const {
    Vector2 way = specRigidbody()->Velocity.Normalized();
    std::string clip = std::abs(way.x) >= 0.1f ? "dodge_left" : "dodge";
    if (way.y > 0.1f) clip += "_bw";
    rider.QueueSpecificAnimation(rider.ArmorClip(clip));
}

// --- Nodes ---

void MineCartController::HandleCornerReached(Vector2 directionFromPreviousNode, Vector2 directionToNextNode,
                                             bool hasNextNode) {
    float speed = m_pathMover->AbsPathSpeed();
    // Each node adds 1 until MaxSpeed is passed: with MaxSpeed 10, 9.5 becomes 10.5, and 10.5
    // stays as it is. The sign is put back because AbsPathSpeed drops it.
    m_pathMover->SetPathSpeed(Mathf::Sign(m_pathMover->PathSpeed()) * (speed > MaxSpeed ? speed : speed + 1));
    if (!std::exchange(m_hasHandledCornerAnimation, false))
        HandleTurnAnimation(directionFromPreviousNode, directionToNextNode);
    if (hasNextNode) return;
    if (GameManager::Instance()->Dungeon()->CellSupportsFalling(specRigidbody()->UnitCenter()))
        HandlePitFall(directionFromPreviousNode);
    else
        StartRoutine(DelayedWarpToStart());
}

void MineCartController::WarpToNearestPointOnPath(Vector2 targetPoint) {
    m_pathMover->WarpToNearestPoint(targetPoint);
    PhysicsEngine::Instance()->RegisterOverlappingGhostCollisionExceptions(specRigidbody());
}

Routine MineCartController::DelayedWarpToStart() {
    co_await NextFrame();
    // A cart running backwards starts again from the last node, index 4 of 5, and a forward one
    // from node 0.
    int first = m_pathMover->PathSpeed() < 0 ? static_cast<int>(m_pathMover->Path->nodes.size()) - 1 : 0;
    m_pathMover->WarpToNearestPoint(m_pathMover->GetPositionOfNode(first));
    // The warp moves the cart, so the cargo is set on the attach point again.
    if (occupation == CartOccupationState::CARGO && carriedCargo) PutCargoIntoCart();
    PhysicsEngine::Instance()->RegisterOverlappingGhostCollisionExceptions(specRigidbody());
    m_pathMover->ForcePathToNextNode();
}

void MineCartController::HandlePitFall(Vector2 lastDirection) {
    // The riders go first, while the cart's body is still enabled, and the pitfall flag keeps them
    // from rolling, stepping behind the cart or being moved out of walls.
    Evacuate(false, true);
    EvacuateSecondary(false, true);
    m_pathMover->Paused = true;
    StartRoutine(StartFallAnimation(OrvikUtility::GetIntMajorAxis(lastDirection) * 2));
}

Routine MineCartController::StartFallAnimation(IntVector2 direction) {
    constexpr float kDuration = 0.5f, kTurn = -135, kDistance = 1.25f, kGravity = -10;
    specRigidbody()->SetEnabled(false);
    SetLayerRecursively(sprite()->gameObject(), Layers::BG_Critical);
    float lastAngle = direction.x == 0 ? 0 : Mathf::Sign(static_cast<float>(direction.x)) * kTurn;
    // HandlePitFall passes a direction two units long, so the cart leaves the edge at 2 * 1.25 /
    // 0.5 = 5 units a second and covers about 2.5 in the half second, while kGravity pulls it down
    // ever faster.
    Vector3 velocity = direction.ToVector2() * (kDistance / kDuration);
    for (float elapsed = 0; elapsed < kDuration;) {
        float part = elapsed / kDuration;
        transform()->SetPosition(transform()->Position() + velocity * OrvikTime::DeltaTime());
        transform()->SetRotation(Quaternion::Euler(0, 0, Mathf::Lerp(0, lastAngle, part)));
        transform()->SetLocalScale(Vector3::One() * Mathf::Lerp(1, 0, part));
        co_await NextFrame();
        elapsed += OrvikTime::DeltaTime();
        velocity.y += kGravity * OrvikTime::DeltaTime();
    }
    GameManager::Instance()->Dungeon()->tileIndices.DoSplashAtPosition(transform()->Position());
    co_await NextFrame();
    // The fall has left the cart shrunk almost to nothing and perhaps turned, so both are undone
    // before it goes back to node 0.
    transform()->SetRotation({});
    transform()->SetLocalScale(Vector3::One());
    specRigidbody()->SetEnabled(true);
    SetLayerRecursively(sprite()->gameObject(), Layers::FG_Reflection);
    m_pathMover->Paused = false;
    WarpToNearestPointOnPath(m_pathMover->GetPositionOfNode(0));
    m_pathMover->ForcePathToNextNode();
}

bool MineCartController::IsReachableFromPosition(Vector2 targetPoint) const {
    Ref<Path> path;
    return Pathfinder::Instance()->GetPath(ToIntVector2(targetPoint), ToIntVector2(specRigidbody()->UnitCenter()), path,
                                           IntVector2::One(), CellTypes::FLOOR) &&
           path->WillReachFinalGoal;
}

// --- Other carts: a chain of them is pushed at once ---

void MineCartController::HandlePushCarts() {
    constexpr float kStrongShare = 0.3f;
    // Each pushed cart becomes the next pusher. On a ring of carts with MaxSpeed 10 it still ends:
    // pushes grow to 11 at most, and a cart already running at 11 the same way counts as running
    // away.
    for (MineCartController* pusher = this; pusher->m_pathMover->PathSpeed() != 0;) {
        MineCartController* other = pusher->CheckWillHitMineCart();
        if (!other) return;
        float speed = pusher->m_pathMover->PathSpeed(), sign = Mathf::Sign(speed);
        if (std::abs(speed) / pusher->MaxSpeed < kStrongShare) {
            pusher->m_pathMover->SetPathSpeed(0);
            return;
        }
        // One above the pusher's speed, which is first capped at MaxSpeed: 6 gives 7, and 12 with
        // MaxSpeed 10 gives 11.
        float push = (std::min(std::abs(speed), pusher->MaxSpeed) + 1) * sign;
        float otherSpeed = other->m_pathMover->PathSpeed();
        bool runsAway = std::abs(push) <= std::abs(otherSpeed) && sign == Mathf::Sign(otherSpeed);
        if (runsAway || !IsAhead(*other, *pusher)) return;
        other->m_pathMover->Paused = false;
        other->m_pathMover->SetPathSpeed(push);
        other->m_wasPushedThisFrame = true;
        other->m_pusher = pusher->specRigidbody();
        pusher = other;
    }
}

// On a track that closes, the first quarter comes after the last one.
bool MineCartController::IsAhead(const MineCartController& other, const MineCartController& pusher) {
    constexpr float kFirst = 0.25f, kLast = 0.75f;
    float its = other.m_pathMover->GetParametrizedPathPosition();
    float mine = pusher.m_pathMover->GetParametrizedPathPosition(), speed = pusher.m_pathMover->PathSpeed();
    // Position 0.5 is ahead of 0.4 at positive speed and behind it at negative speed. Across the
    // join, 0.05 is ahead of 0.95.
    return (its > mine && speed > 0) || (its < kFirst && mine > kLast) || (its < mine && speed < 0) ||
           (its > kLast && mine < kFirst);
}

MineCartController* MineCartController::CheckWillHitMineCart() {
    SpeculativeRigidbody* body = specRigidbody();
    PhysicsEngine::Bodies ignored;
    auto ignore = [&](SpeculativeRigidbody* other) {
        if (other) ignored.push_back(other);
    };
    if (occupation == CartOccupationState::CARGO) ignore(carriedCargo);
    for (const Seat* seat : {&m_first, &m_second})
        if (seat->rider) ignore(seat->rider->specRigidbody());
    // Without this, the next link of a chain could find the cart that has just pushed it.
    ignore(m_pusher);

    PhysicsEngine::Collisions overlaps;
    PhysicsEngine::Instance()->OverlapCast(body, &overlaps, false, true, {}, {}, false, {}, {}, ignored);
    std::vector<MineCartController*> touched;
    for (std::unique_ptr<CollisionData>& overlap : overlaps) {
        if (overlap->OtherRigidbody)
            if (auto* cart = overlap->OtherRigidbody->GetComponent<MineCartController>()) touched.push_back(cart);
        CollisionData::Pool.Free(overlap);
    }
    for (MineCartController* cart : touched)
        if (cart->m_pathMover && IsAhead(*cart, *this)) return cart;

    Vector2 way = PhysicsEngine::PixelToUnit(body->PathTarget) - body->Position().UnitPosition();
    // 16 pixels make a unit: at 6 units a second and 1/60 of a second this is 1.6 pixels, which
    // Ceil rounds to 2 when moving right or up.
    Vector2 pixels = way.Normalized() * (body->PathSpeed * 16 * OrvikTime::DeltaTime());
    std::unique_ptr<CollisionData> hit;
    MineCartController* cart = nullptr;
    if (PhysicsEngine::Instance()->RigidbodyCastWithIgnores(body, ToIntVector2(pixels, VectorConversions::Ceil), hit,
                                                            false, true, {}, false, ignored) &&
        hit->OtherRigidbody)
        cart = hit->OtherRigidbody->GetComponent<MineCartController>();
    if (hit) CollisionData::Pool.Free(hit);
    // A cart in touched has already been passed over above, so hitting it here does not make it
    // one to push.
    bool isNew = cart && cart->m_pathMover && std::ranges::find(touched, cart) == touched.end();
    return isNew ? cart : nullptr;
}

// --- What is in the way ---

void MineCartController::HandlePreRigidbodyCollision(SpeculativeRigidbody*, PixelCollider*,
                                                     SpeculativeRigidbody* otherRigidbody, PixelCollider*) {
    const MinorBreakable* breakable = otherRigidbody->minorBreakable();
    if (breakable && breakable->isImpermeableToGameActors) PhysicsEngine::SkipCollision = true;
    bool isOpen = occupation == CartOccupationState::EMPTY ||
                  (occupation == CartOccupationState::PLAYER && !GameNetPortal::IsMultiplayerMode());
    if (!isOpen) return;
    if (auto* player = otherRigidbody->GetComponent<PlayerController>()) RollIn(player);
    if (const AIActor* enemy = otherRigidbody->aiActor(); enemy && !enemy->IsNormalEnemy)
        PhysicsEngine::SkipCollision = true;
}

void MineCartController::HandleRigidbodyCollision(CollisionData* rigidbodyCollision) {
    constexpr float kSpread = 15, kDamage = 50, kHurtfulSpeed = 2, kParting = 1;
    if (m_pathMover->Paused) return;
    SpeculativeRigidbody* other = rigidbodyCollision->OtherRigidbody;
    if (!other) return;
    Vector2 direction = Rotate(-rigidbodyCollision->Normal, Random::Range(-kSpread, kSpread));
    const AIActor* enemy = other->aiActor();
    const bool isRidden = As<PlayerController>(m_first.rider.Get()) || As<PlayerController>(m_second.rider.Get());
    if (enemy && enemy->healthHaver() && enemy->healthHaver()->IsAlive() && isRidden &&
        specRigidbody()->Velocity.Magnitude() > kHurtfulSpeed)
        enemy->healthHaver()->ApplyDamage(kDamage, direction, "Minecart Damage");
    KnockbackDoer* knockback = other->knockbackDoer();
    if (!knockback) return;
    bool isPlayer = other->GetComponent<PlayerController>() != nullptr;
    knockback->ApplySourcedKnockback(
        direction, (isPlayer ? KnockbackStrengthPlayer : KnockbackStrengthEnemy) * m_pathMover->AbsPathSpeed(),
        gameObject());
    // For one second the riders and the cart pass through the body they have struck, so it is not
    // struck again at each frame of contact.
    for (const Seat* seat : {&m_first, &m_second})
        if (seat->rider) seat->rider->specRigidbody()->RegisterTemporaryCollisionException(other, kParting);
    specRigidbody()->RegisterTemporaryCollisionException(other, kParting);
}
