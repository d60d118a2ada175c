/*
 * Sets a mine cart up and runs its frame; motion, riders and looks are called from here.
 * WhenCreated links cargo, path and breakage, and Begin subscribes to path and collision events,
 * then waits a frame before it lists the room's carts and seats the cargo. EachFrame picks one way
 * of moving by occupation, then handles sound, turns, pushing and the riders' places. On a vice
 * client it only updates sparks and riders.
 */
#include "world/carts/MineCartController.h"

#include "core/CollisionLayer.h"
#include "core/OrvikTime.h"
#include "dungeon/rooms/RoomHandler.h"
#include "engine/scene/WorldStatic.h"
#include "net/GameNetPortal.h"
#include "net/MineCartNbe.h"
#include "physics/PhysicsEngine.h"
#include "physics/PixelCollider.h"
#include "physics/SpeculativeRigidbody.h"
#include "player/PlayerController.h"
#include "run/GameManager.h"
#include "world/breakables/MajorBreakable.h"
#include "world/carts/PathMover.h"
#include "world/traps/CartTurretController.h"

WORLD_STATIC(MineCartController::FrameOfLeaving);
CLASS(MineCartController, DungeonPlaceableBehaviour, ForceActive, IsOnlyPlayerMinecart, AlwaysMoving, childAnimator,
      attachTransform, carriedCargo, MoveCarriedCargoIntoCart, HorizontalAnimationName, VerticalAnimationName,
      KnockbackStrengthPlayer, KnockbackStrengthEnemy, MaxSpeed, TimeToMaxSpeed, Sparks_A, Sparks_B);

MineCartController::MineCartController() { m_second.offset = {0.125f, 0.25f}; }

void MineCartController::WhenCreated() {
    if (carriedCargo) {
        // Entered on both bodies, so that neither side collides with the other.
        specRigidbody()->RegisterSpecificCollisionException(carriedCargo);
        carriedCargo->RegisterSpecificCollisionException(specRigidbody());
        m_turret = carriedCargo->GetComponent<CartTurretController>();
    }
    m_pathMover = GetComponent<PathMover>();
    if (m_pathMover) {
        m_pathMover->ForceCornerDelayHack = true;
        m_pathMover->nodeOffset = {-0.5f, 0};  // it is wider than the rails
    }
    if (majorBreakable()) majorBreakable()->OnBreak.Add<&MineCartController::DestroyMineCart>(this);
}

void MineCartController::WhenStarted() { StartRoutine(Begin()); }

Routine MineCartController::Begin() {
    m_room = GetAbsoluteParentRoom();
    // From here on ForceActive alone tells whether an empty cart runs.
    ForceActive |= AlwaysMoving;
    if (m_pathMover) m_pathMover->OnNodeReached.Add<&MineCartController::HandleCornerReached>(this);
    SpeculativeRigidbody* body = specRigidbody();
    body->OnRigidbodyCollision.Add<&MineCartController::HandleRigidbodyCollision>(this);
    body->OnPreRigidbodyCollision.Add<&MineCartController::HandlePreRigidbodyCollision>(this);
    body->CollideWithTileMap = false;
    body->ForceCarriesRigidbodies = true;
    co_await NextFrame();
    // Until this is filled, IsOnlyMinecartInRoom is false even for a single cart.
    if (m_room) m_minecartsInRoom = m_room->GetComponentsInRoom<MineCartController>();
    body->PixelColliders.front()->CollisionLayerIgnoreOverride |=
        CollisionMask::LayerToMask(CollisionLayer::LowObstacle);
    if (!carriedCargo) co_return;
    occupation = CartOccupationState::CARGO;
    BecomeCargoOccupied();
    // The 3 is the value of CartOccupationState::CARGO.
    if (MineCartNbe* record = Record()) record->SetRider(3);
}

// Somebody may take a rider along, and then the room sleeps.
void MineCartController::WhenDisabled() {
    StopSound();
    // While the game shuts down, these may be gone already, and then nobody is evacuated.
    if (!PhysicsEngine::HasInstance() || !GameManager::HasInstance()) return;
    // Looks at both seats, but only players are put out; enemies stay.
    for (const Seat* seat : {&m_first, &m_second})
        if (auto* player = As<PlayerController>(seat->rider.Get())) EvacuateSpecificPlayer(player, true);
}

void MineCartController::WhenDestroyed() {
    StopSound();
    DungeonPlaceableBehaviour::WhenDestroyed();
}

MineCartNbe* MineCartController::Record() const {
    MineCartNbe* record = nullptr;
    // The lookup runs before the record is read, and if it fails the result is null, so callers
    // must check.
    return GameNetPortal::IsMultiplayerMode() && MineCartNbe::TryGetMineCartNbe(NetObjectId, record) ? record : nullptr;
}
bool MineCartController::IsRiddenOnRecord() const {
    const MineCartNbe* record = Record();
    return record && record->havePlayer;
}

void MineCartController::EachFrame() {
    if (!m_pathMover) return;
    if (GameNetPortal::IsViceClient()) {
        UpdateSparksTransforms();
        EnsureRiderPosition();
        return;
    }
    bool isPlayerNear = m_room && GameManager::Instance()->PlayerIsNearRoom(m_room);
    m_justRolledInTimer -= OrvikTime::DeltaTime();
    bool isTurretAsleep = m_turret && m_turret->Inactive();
    // A sleeping turret stops the cart even with ForceActive. An empty cart with ForceActive falls
    // through to MoveRiders, like one with a player or an enemy.
    if (isTurretAsleep || (occupation == CartOccupationState::EMPTY && !ForceActive))
        Rest();
    else if (occupation == CartOccupationState::CARGO)
        MoveCargo(isPlayerNear);
    else
        MoveRiders();
    UpdateSound(isPlayerNear);
    TurnBeforeCorner();
    HandlePushCarts();
    // Comes after all that moves the cart in this frame, or riders would lag behind it.
    EnsureRiderPosition();
    // Cleared only at the end, so a push that another cart marks after this lasts until this
    // cart's next frame.
    m_wasPushedThisFrame = false;
    m_pusher = nullptr;
    UpdateSparksTransforms();
}

void MineCartController::EachFrameLate() {
    // While the path mover is paused, the animation is left as it was.
    if (m_pathMover && !m_pathMover->Paused) UpdateAnimations();
}
