/*
 * Puts players, enemies and cargo into the cart and takes them out again, keeping bodies, flags
 * and occupation in step. BecomeOccupied picks a seat and TakeSeat fills it; LeaveSeat undoes the
 * holds, collision exceptions and ignored layers that TakeSeat set, so a change to one needs its
 * counterpart in the other. Only when both seats are free does the cart become empty. On a vice
 * client Interact merely asks through the session's record, and NetInteract seats the partner.
 */
#include "actors/AIActor.h"
#include "actors/HealthHaver.h"
#include "actors/KnockbackDoer.h"
#include "core/OrvikUtility.h"
#include "core/Over.h"
#include "core/Vector3Extensions.h"
#include "dungeon/rooms/RoomHandler.h"
#include "engine/audio/Audio.h"
#include "engine/scene/Routines.h"
#include "net/GameNetPortal.h"
#include "net/MineCartNbe.h"
#include "physics/PhysicsEngine.h"
#include "physics/PixelCollider.h"
#include "physics/SpeculativeRigidbody.h"
#include "physics/WallCorrection.h"
#include "player/PlayerController.h"
#include "player/PlayerScreen.h"
#include "render/SpriteOutlineManager.h"
#include "render/spkBaseSprite.h"
#include "render/spkSpriteAnimator.h"
#include "run/GameManager.h"
#include "run/StaticReferenceManager.h"
#include "view/camera/PlaceInView.h"
#include "world/breakables/MinorBreakable.h"
#include "world/carts/MineCartController.h"
#include "world/carts/PathMover.h"

using Occupation = MineCartController::CartOccupationState;

static constexpr int kLowObstacle = CollisionMask::LayerToMask(CollisionLayer::LowObstacle);
static constexpr int kEnemyHitBox = CollisionMask::LayerToMask(CollisionLayer::EnemyHitBox);

// --- Getting in ---

void MineCartController::BecomeOccupied(PlayerController* player) {
    if (occupation == Occupation::ENEMY) return;
    // Comes before the refusals for cargo and for the rider already in the first seat, so the
    // outlines go in those cases too.
    RemoveOutlines();
    bool isFree = occupation == Occupation::EMPTY;
    if (!isFree && (occupation == Occupation::CARGO || m_first.rider == player)) return;
    player->currentMineCart = this;
    if (player->IsRizovOriving()) player->ForceStopBrindlecrest();
    if (isFree) {
        occupation = Occupation::PLAYER;
        // Lets the cart meet enemy hit boxes while players ride in it. BecomeEmpty takes the bit
        // out again.
        specRigidbody()->PixelColliders.front()->CollisionLayerCollidableOverride |= kEnemyHitBox;
    }
    player->IsMovedByOthers.Hold(this);
    player->ZeroVelocityThisFrame = true;
    // The first seat is filled again if its rider has left while the second one stayed.
    TakeSeat(isFree || !m_first.rider ? m_first : m_second, player);
    StaticReferenceManager::ActiveMineCarts[player] = this;
}

void MineCartController::BecomeOccupied(AIActor* enemy) {
    if (occupation != Occupation::EMPTY) return;
    occupation = Occupation::ENEMY;
    TakeSeat(m_first, enemy);
}

void MineCartController::TakeSeat(Seat& seat, GameActor* rider) {
    seat.rider = rider;
    seat.elapsed = 0;
    SpeculativeRigidbody* body = rider->specRigidbody();
    Vector2 place = rider->transform()->Position();
    // The foot, not the origin, goes to the seat. With the attach point at (10, 5), the rider at
    // (3, 2) and his bottom centre at (3.5, 2), the target is (9.5, 5) plus the seat's offset.
    Vector2 target = XY(attachTransform->Position()) + place - body->UnitBottomCenter() + seat.offset;
    auto* player = As<PlayerController>(rider);
    if (player) {
        Glide(seat, place - target);
        Audio::Post("Play_OBJ_minecart_enter_01", gameObject());
    }
    rider->transform()->SetPosition(target);
    body->Reinitialize();
    body->RegisterSpecificCollisionException(specRigidbody());
    specRigidbody()->RegisterSpecificCollisionException(body);
    body->IgnoreLayers(this, kLowObstacle);
    // Knockback must not push him out of the seat. LeaveSeat sets the multiplier to 1, whatever it
    // was before.
    if (rider->knockbackDoer()) rider->knockbackDoer()->knockbackMultiplier = 0;
    rider->IsCarriedOverPits.Hold(this);
    specRigidbody()->RegisterCarriedRigidbody(body);
    // Only the host records, and only the first seat: 1 is the primary player, 2 another player
    // and 3 a rider who is no player.
    if (MineCartNbe* record = &seat == &m_first && GameNetPortal::IsHostClient() ? Record() : nullptr)
        record->SetRider(!player ? 3 : player->IsPrimaryPlayer() ? 1 : 2);
}

// From where the player was, the camera follows to the new place.
void MineCartController::Glide(Seat& seat, Vector2 sourceOffset) {
    // A glide still running for this seat would compete with the new one over where the player is
    // shown, for example when he leaves within 0.2 seconds of getting in.
    if (seat.glide) StopRoutine(seat.glide);
    seat.glide = StartRoutine(HandleLerpCameraPlayerPosition(As<PlayerController>(seat.rider.Get()), sourceOffset));
}

Routine MineCartController::HandleLerpCameraPlayerPosition(Ref<PlayerController> targetPlayer, Vector2 sourceOffset) {
    constexpr float kDuration = 0.2f;
    if (!targetPlayer) co_return;
    ShownElsewhere shown(*targetPlayer);
    co_await NextFrame();
    co_await Over(kDuration, [&](float part) {
        if (!targetPlayer) return false;
        // Starts at the old place and closes in on the real one: with an offset of 2 units, he is
        // shown 1.5 away when part is 0.25.
        shown.place = targetPlayer->CenterPosition() + sourceOffset * (1 - part);
        return true;
    });
}

// From one cart into another, as it meets the rolling player.
void MineCartController::RollIn(PlayerController* player) {
    constexpr float kDelay = 0.5f;
    // ReleasePlayer notes previousMineCart when a player rolls out or falls, so the cart he has
    // just left does not catch him again.
    if (!player->IsRizovOriving() || !player->previousMineCart || player->previousMineCart == this) return;
    player->ForceStopBrindlecrest();
    // Until this has run out, HandlePlayerRiderInput does not act on the button for leaving.
    m_justRolledInTimer = kDelay;
    BecomeOccupied(player);
}

// --- Cargo ---

void MineCartController::PutCargoIntoCart() {
    Transform* cargo = carriedCargo->transform();
    Vector2 foot = carriedCargo->sprite()->WorldBottomCenter();
    // Moves the cargo by the gap between its foot and the attach point, wherever the origin of its
    // sprite lies.
    cargo->SetPosition(attachTransform->Position() + cargo->Position() - Vector3(foot));
    carriedCargo->Reinitialize();
}

void MineCartController::BecomeCargoOccupied() {
    if (MoveCarriedCargoIntoCart) PutCargoIntoCart();
    carriedCargo->RegisterSpecificCollisionException(specRigidbody());
    specRigidbody()->RegisterSpecificCollisionException(carriedCargo);
    carriedCargo->AddCollisionLayerIgnoreOverride(kLowObstacle);
    if (carriedCargo->knockbackDoer()) carriedCargo->knockbackDoer()->knockbackMultiplier = 0;
    if (MinorBreakable* breakable = carriedCargo->minorBreakable(); breakable && breakable->explodesOnBreak)
        breakable->OnBreak.Add<&MineCartController::DestroyMineCart>(this);
    specRigidbody()->RegisterCarriedRigidbody(carriedCargo);
}

// --- On the way ---

void MineCartController::EnsureRiderPosition() {
    constexpr float kPixel = 0.0625f;
    for (const Seat* seat : {&m_first, &m_second}) {
        if (!seat->rider) continue;
        Transform* rider = seat->rider->transform();
        SpeculativeRigidbody* body = seat->rider->specRigidbody();
        Vector2 place = rider->Position();
        Vector2 target = XY(attachTransform->Position()) + place - body->UnitBottomCenter() + seat->offset;
        // A drift of up to one pixel, 1/16 of a unit, is left alone, which spares moving the rider
        // and reinitializing his body at each call.
        if (Vector2::Distance(place, target) <= kPixel) continue;
        rider->SetPosition(target);
        body->Reinitialize();
    }
}

// --- Getting out ---

void MineCartController::Evacuate(bool doRoll, bool isPitfalling) {
    if (occupation == Occupation::EMPTY) return;
    if (occupation == Occupation::CARGO) {
        if (MinorBreakable* breakable = carriedCargo ? carriedCargo->minorBreakable() : nullptr) breakable->Break();
    } else {
        LeaveSeat(m_first, doRoll, isPitfalling);
    }
    if (MineCartNbe* record = GameNetPortal::IsHostClient() ? Record() : nullptr) record->RemoveRider();
}

void MineCartController::EvacuateSecondary(bool doRoll, bool isPitfalling) {
    if (occupation == Occupation::PLAYER && m_second.rider) LeaveSeat(m_second, doRoll, isPitfalling);
}

void MineCartController::EvacuateSpecificPlayer(PlayerController* p, bool usePitfallLogic) {
    if (m_first.rider == p) Evacuate(false, usePitfallLogic);
    if (m_second.rider == p) EvacuateSecondary(false, usePitfallLogic);
}

void MineCartController::GetOut(const Seat& seat, bool doRoll) {
    if (&seat == &m_first)
        Evacuate(doRoll);
    else
        EvacuateSecondary(doRoll);
}

void MineCartController::LeaveSeat(Seat& seat, bool doRoll, bool isPitfalling) {
    constexpr float kParting = 0.25f;
    // If the rider's object no longer exists there is nothing to undo on it, but the seat is still
    // cleared below.
    if (Ref<GameActor> rider = seat.rider) {
        SpeculativeRigidbody *body = rider->specRigidbody(), *cart = specRigidbody();
        cart->DeregisterCarriedRigidbody(body);
        // Comes before MoveOutOfWalls, which has to start from the place where he steps out.
        if (auto* player = As<PlayerController>(rider.Get())) ReleasePlayer(seat, *player, doRoll, isPitfalling);
        if (rider->knockbackDoer()) rider->knockbackDoer()->knockbackMultiplier = 1;
        rider->IsCarriedOverPits.LetGo(this);
        body->DeregisterSpecificCollisionException(cart);
        cart->DeregisterSpecificCollisionException(body);
        body->IgnoreLayers(this, 0);
        body->RegisterGhostCollisionException(cart);
        PhysicsEngine::Instance()->RegisterOverlappingGhostCollisionExceptions(body);  // a chest may stand there
        cart->RegisterTemporaryCollisionException(body, kParting);
        if (!isPitfalling) MoveOutOfWalls(*body);  // a seat is higher than the rails, which may lie along a wall
    }
    const auto* player = As<PlayerController>(seat.rider.Get());
    seat.rider = nullptr;
    if (m_first.rider || m_second.rider) return;
    BecomeEmpty();
    if (player && player->IsRizovOriving()) BrakeBehind(player->lockedBrindlecrestDirection);
}

void MineCartController::BecomeEmpty() {
    occupation = Occupation::EMPTY;
    specRigidbody()->PixelColliders.front()->CollisionLayerCollidableOverride &= ~kEnemyHitBox;
}

void MineCartController::ReleasePlayer(Seat& seat, PlayerController& player, bool doRoll, bool isPitfalling) {
    constexpr float kNearCorner = 1.5f;
    player.currentMineCart = nullptr;
    player.IsMovedByOthers.LetGo(this);
    StaticReferenceManager::ActiveMineCarts.Remove(&player);
    doRoll = doRoll && player.healthHaver()->IsAlive();
    if (doRoll) player.ForceStartBrindlecrest();
    if (doRoll || isPitfalling) {
        player.previousMineCart = this;
        return;
    }
    // Behind the cart, but not into the wall beside a corner that it has just taken.
    Vector2 cart = transform()->Position();
    Vector2 axis = OrvikUtility::GetMajorAxis(m_pathMover->GetCurrentTargetPosition() - cart);
    // The axis points to the cart's next node, and the player is set one unit against it. Less
    // than 1.5 units after a node that could be off the track, so the first rider steps ahead
    // instead: with axis (1, 0) and x at 10 he normally goes to 9, but here to 11.
    if (&seat == &m_first && Vector2::Distance(m_pathMover->GetPreviousTargetPosition(), cart) < kNearCorner)
        axis = -axis;
    // The offset equals the step he is about to take, so that he is first shown where he stood: 9
    // + 1 = 10.
    Glide(seat, axis);
    player.transform()->SetPosition(player.transform()->Position() - Vector3(axis));
    player.specRigidbody()->Reinitialize();
}

void MineCartController::DestroyMineCart() {
    // As a child the cargo would be destroyed along with the cart's object.
    if (carriedCargo && carriedCargo->minorBreakable()) carriedCargo->transform()->SetParent(nullptr);
    // The riders must be let go before the object is destroyed, as their holds, ignored layers and
    // entries in ActiveMineCarts would otherwise outlive the cart.
    Evacuate();
    EvacuateSecondary();
    if (RoomHandler* room = GetAbsoluteParentRoom()) room->DeregisterInteractable(this);
    if (m_pathMover) m_pathMover->Paused = true;
    gameObject()->Destroy();
}

// --- Players beside it ---

float MineCartController::GetDistanceToPoint(Vector2 point) {
    constexpr float kFarAway = 1000;
    if (occupation == Occupation::ENEMY || occupation == Occupation::CARGO || IsRiddenOnRecord()) return kFarAway;
    // Halved, so a cart 3 units away reports 1.5 and ranks before something at 2 that reports its
    // full distance.
    return Vector2::Distance(point, specRigidbody()->UnitCenter()) / 2;
}

void MineCartController::OnEnteredRange(PlayerController* interactor) {
    constexpr float kDepth = 1.75f;
    if ((occupation == Occupation::PLAYER && interactor->currentMineCart == this) || IsRiddenOnRecord()) return;
    SpriteOutlineManager::AddOutlineToSprite(sprite(), Color::White(), kDepth);
    SpriteOutlineManager::AddOutlineToSprite(childAnimator->Sprite(), Color::White());
}

void MineCartController::RemoveOutlines(bool deparent) {
    for (spkBaseSprite* part : {sprite(), childAnimator->Sprite()})
        SpriteOutlineManager::RemoveOutlineFromSprite(part, deparent);
}
void MineCartController::OnExitRange(PlayerController*) { RemoveOutlines(true); }

void MineCartController::Interact(PlayerController* interactor) {
    if (occupation == Occupation::ENEMY || IsRiddenOnRecord() || FrameOfLeaving == Time::FrameCount()) return;
    if (occupation == Occupation::PLAYER && interactor->currentMineCart == this) return;
    if (GameNetPortal::IsViceClient()) {
        if (MineCartNbe* record = Record()) record->SendPlayerInteractMinecartServerRpc();
        return;
    }
    BecomeOccupied(interactor);
}

// Both may have wanted it at once.
void MineCartController::NetInteract() {
    PlayerController* partner = GameManager::Instance()->SecondaryPlayer();
    // BecomeOccupied itself refuses a cart with an enemy or cargo, so only the record is checked
    // here.
    if (partner && !IsRiddenOnRecord()) BecomeOccupied(partner);
}
