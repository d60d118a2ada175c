/*
 * Rolls the barrel and brings it to rest. Kick works out a direction from the kicker and Kick_Net
 * is given one; both go through PrepareToRoll, which hooks up the physics callbacks, and Roll,
 * which sets speed and animation. Those callbacks smash small things on the way, and call
 * StopRolling at pits and obstacles. StopRolling lets only the peer in control decide in a
 * session, then StopRolling_Net either starts one bounce back or ends the roll and undoes what
 * Roll and PrepareToRoll set for it.
 */
#include "actors/AIActor.h"
#include "core/OrvikMathCollege.h"
#include "core/OrvikTime.h"
#include "core/Over.h"
#include "core/Vector2Extensions.h"
#include "core/Vector3Extensions.h"
#include "dungeon/Dungeon.h"
#include "dungeon/cells/DungeonData.h"
#include "dungeon/rooms/RoomHandler.h"
#include "net/GameNetPortal.h"
#include "net/NetProcessMgr.h"
#include "physics/CollisionData.h"
#include "physics/PhysicsEngine.h"
#include "physics/PixelCollider.h"
#include "physics/SpeculativeRigidbody.h"
#include "player/PlayerController.h"
#include "render/spkBaseSprite.h"
#include "render/spkSpriteAnimationClip.h"
#include "render/spkSpriteAnimator.h"
#include "run/GameManager.h"
#include "world/breakables/KickableObject.h"
#include "world/breakables/MinorBreakable.h"

// --- Kicks ---

IntVector2 KickableObject::GetFlipDirection(const SpeculativeRigidbody* kicker, int& quadrant) const {
    // From kicker to barrel: a player at (4, 3) and a barrel at (6, 3) give (2, 0), quadrant 1, so
    // it rolls east. The same number picks the animations.
    quadrant = OrvikMathCollege::VectorToQuadrant(specRigidbody()->UnitCenter() - kicker->UnitCenter());
    return IntVector2::Cardinals()[quadrant];
}

void KickableObject::Kick(SpeculativeRigidbody* kicker) {
    if (!specRigidbody()->IsEnabled()) return;
    int quadrant = 0;
    const IntVector2 dir = GetFlipDirection(kicker, quadrant);
    PrepareToRoll();
    Roll(dir, quadrant);
    StartRoutine(CheckPlayRoll());
}

// Takes the direction as given, so the barrel rolls the same way even if the players' positions
// differ between peers.
void KickableObject::Kick_Net(IntVector2 dir, int quadrant) {
    if (!specRigidbody()->IsEnabled()) return;
    PrepareToRoll();
    Roll(dir, quadrant);
}

void KickableObject::PrepareToRoll() {
    constexpr int kPlayers = CollisionMask::LayerToMask(CollisionLayer::PlayerCollider, CollisionLayer::PlayerHitBox);
    SpeculativeRigidbody* body = specRigidbody();
    if (const RoomHandler* room = RoomHere()) room->ReleaseContent(transform());
    PhysicsEngine* physics = PhysicsEngine::Instance();
    // Breaks what it already touches, so that the roll doesn't begin blocked. Itself, broken
    // things and those meant for gunfire or code alone are left.
    for (SpeculativeRigidbody* other : physics->GetOverlappingRigidbodies(body->PrimaryPixelCollider())) {
        MinorBreakable* thing = other->minorBreakable();
        if (thing && thing != minorBreakable() && !thing->IsBroken() && !thing->onlyVulnerableToGunfire &&
            !thing->OnlyBrokenByCode)
            thing->Break();
    }
    // Other bodies that it overlaps at the start are let through as ghosts. The mask leaves out
    // the player layers.
    physics->RegisterOverlappingGhostCollisionExceptions(body, CollisionMask::All & ~kPlayers);
    // A barrel can be prepared again for a later kick, so old handlers go before new ones are
    // added; otherwise each would run twice. Here everyone's handlers are cleared, but for
    // OnPreRigidbodyCollision only our own.
    body->MovementRestrictor.Clear();
    body->MovementRestrictor.Add<&KickableObject::NoPits>(this);
    body->OnCollision.Clear();
    body->OnCollision.Add<&KickableObject::OnRollingCollision>(this);
    body->OnPreRigidbodyCollision.Remove<&KickableObject::OnPreCollision>(this);
    body->OnPreRigidbodyCollision.Add<&KickableObject::OnPreCollision>(this);
    if (AllowTopWallTraversal)
        body->AddCollisionLayerOverride(CollisionMask::LayerToMask(CollisionLayer::EnemyBlocker));
}

void KickableObject::Roll(IntVector2 dir, int quadrant) {
    specRigidbody()->Velocity = dir.ToVector2() * rollSpeed;
    const IntVector2 last = LastDirKicked();
    // Compares axes with the previous roll, so this must precede the update of
    // m_lastDirectionKicked. East after west goes on with the loop; north after west, or a first
    // kick, starts at frame 0.
    PlayRoll(quadrant, m_lastDirectionKicked && (last.x != 0) == (dir.x != 0));
    if (triggersBreakTimer && !m_timerIsActive) StartRoutine(HandleBreakTimer());
    if (MinorBreakable* breakable = minorBreakable()) {
        breakable->breakAnimName = impactAnimations[quadrant];
        // While it rolls, only gunfire should break it; StopRolling_Net takes this back.
        breakable->onlyVulnerableToGunfire = true;
    }
    const IntVector2 cell = IntXY(transform()->Position(), VectorConversions::Round);
    // The cell that it leaves is free again.
    if (CellData* here = GameManager::Instance()->Dungeon()->data->GetCellSafe(cell)) here->isOccupied = false;
    m_lastDirectionKicked = dir;
}

void KickableObject::PlayRoll(int quadrant, bool goesOn) {
    spkSpriteAnimationClip* clip = spriteAnimator()->GetClipByName(rollAnimations[quadrant]);
    if (!clip) return;
    const bool hasSection = clip->wrapMode == spkSpriteAnimationClip::WrapMode::LoopSection;
    // Starting at loopStart skips the clip's opening frames, which suit only a barrel that begins
    // to roll.
    spriteAnimator()->PlayFromFrame(clip, goesOn && hasSection ? clip->loopStart : 0);
}

Routine KickableObject::CheckPlayRoll() {
    // Waits at least one frame before it looks at the speed. A roll speed below 1 would end the
    // animation right there.
    do co_await NextFrame();
    while (specRigidbody()->Velocity.Magnitude() >= 1);
    spriteAnimator()->Stop();
}

Routine KickableObject::HandleBreakTimer() {
    // Never reset, so the fuse is lit once: later kicks don't restart it, and coming to rest
    // doesn't stop it.
    m_timerIsActive = true;
    if (timerVFX) timerVFX->SetActive(true);
    co_await Seconds(breakTimerLength);
    if (minorBreakable()) minorBreakable()->Break();
}

// --- Pits and walls ---

bool KickableObject::IsPitAt(IntVector2 pixel) const {
    const Dungeon* dungeon = GameManager::Instance()->Dungeon();
    const Vector2 point = PhysicsEngine::PixelToUnitMidpoint(pixel);
    // A pit covered by a platform at this pixel counts as ground.
    return dungeon->CellSupportsFalling(point) &&
           std::ranges::none_of(dungeon->GetPlatformsAt(point), [pixel](const SpeculativeRigidbody* platform) {
               return platform && platform->PrimaryPixelCollider()->ContainsPixel(pixel);
           });
}

// Stops it when its front would lose the ground.
void KickableObject::NoPits(SpeculativeRigidbody* body, IntVector2 prevPixelOffset, IntVector2 pixelOffset,
                            bool& validLocation) {
    // Another restrictor has already refused this step.
    if (!validLocation) return;
    const PixelCollider& shape = *body->PrimaryPixelCollider();
    struct Edge {
        IntVector2 a, b;
    };
    const Edge lower{shape.LowerLeft(), shape.LowerRight()}, upper{shape.UpperLeft(), shape.UpperRight()};
    const Edge left{shape.LowerLeft(), shape.UpperLeft()}, right{shape.LowerRight(), shape.UpperRight()};
    auto isOverPit = [this](const Edge& edge, IntVector2 offset) {
        // Both corners must be over the pit; one on firm ground is enough to roll on.
        return IsPitAt(edge.a + offset) && IsPitAt(edge.b + offset);
    };
    const IntVector2 step = pixelOffset - prevPixelOffset;
    // For a step of (1, 0), the front is the right edge and the back is the left one.
    const Edge& front = step.y < 0 ? lower : step.x > 0 ? right : step.y > 0 ? upper : left;
    const Edge& back = step.y < 0 ? upper : step.x > 0 ? left : step.y > 0 ? lower : right;
    // The front is tested at the new place and the back at the old one. If the back is over the
    // pit too, the barrel is not at an edge and isn't held there.
    if (step.ComponentSum() != 1 || !isOverPit(front, pixelOffset) || isOverPit(back, prevPixelOffset)) return;
    validLocation = false;
    StopRolling(true);
}

void KickableObject::OnRollingCollision(CollisionData* collision) {
    const bool isBody = collision->collisionType == CollisionData::CollisionType::Rigidbody;
    // Bullets neither stop nor turn it.
    if (isBody && collision->OtherRigidbody->projectile()) return;
    const Vector2 velocity = specRigidbody()->Velocity;
    auto isOpposed = [](float speed, float normal) {
        return speed != 0 && OrvikMathCollege::ActualSign(speed) != OrvikMathCollege::ActualSign(normal);
    };
    // A surface that doesn't face the movement only brushes it, so the roll goes on. A player
    // caught there is dealt with separately.
    if (!isOpposed(velocity.x, collision->Normal.x) && !isOpposed(velocity.y, collision->Normal.y))
        return FreeStuckPlayer(collision);
    const Vector2 offset = collision->Contact - specRigidbody()->UnitCenter();
    auto isAhead = [](float speed, float distance) { return speed != 0 && (speed < 0) == (distance < 0); };
    // The contact must also lie ahead. With centre (5, 5), speed (3, 0), normal (-1, 0) and
    // contact (5.5, 5), the offset of 0.5 points the same way as the speed, so it stops. It
    // bounces off walls, but rests against bodies.
    if (isAhead(velocity.x, offset.x) || isAhead(velocity.y, offset.y))
        StopRolling(collision->collisionType == CollisionData::CollisionType::TileMap);
}

void KickableObject::OnPreCollision(SpeculativeRigidbody* myBody, PixelCollider*, SpeculativeRigidbody* otherBody,
                                    PixelCollider*) {
    MinorBreakable* thing = otherBody->minorBreakable();
    if (thing && !thing->onlyVulnerableToGunfire && !thing->IsBig()) {
        thing->Break(myBody->Velocity);
        // What has just been smashed must not stop the barrel. Big things and those for gunfire
        // alone still collide.
        PhysicsEngine::SkipCollision = true;
    }
    const AIActor* enemy = otherBody->aiActor();
    if (enemy && !enemy->IsNormalEnemy) PhysicsEngine::SkipCollision = true;
}

// Whoever rolls into it smashes it, and nothing worse happens.
void KickableObject::OnPlayerCollision(CollisionData* collision) {
    const auto* player = collision->OtherRigidbody->GetComponent<PlayerController>();
    MinorBreakable* breakable = minorBreakable();
    if (!RollingDestroysSafely || !player || !player->IsRizovOriving() || !breakable) return;
    // Set before the break, so that it uses the harmless animation and doesn't explode.
    breakable->destroyOnBreak = true;
    breakable->makeParallelOnBreak = false;
    breakable->breakAnimName = RollingBreakAnim;
    breakable->explodesOnBreak = false;
    breakable->Break(-collision->Normal);
}

// In a session, it may roll against a player on one peer only.
void KickableObject::FreeStuckPlayer(const CollisionData* collision) {
    constexpr int kPatience = 70;
    // Contacts count only in a session. The number isn't reset when the barrel stops, so it adds
    // up over several rolls.
    if (!GameNetPortal::IsMultiplayerMode() || ++m_seizing < kPatience) return;
    m_seizing = 0;
    GameManager* game = GameManager::Instance();
    for (PlayerController* player : {game->PrimaryPlayer(), game->SecondaryPlayer()}) {
        if (!player || player->specRigidbody() != collision->OtherRigidbody || !player->CurrentRoom()) continue;
        const Vector2 middle = specRigidbody()->UnitCenter();
        // Two units from the barrel on the player's own side: barrel (10, 10) and player (10.5,
        // 10) give (12, 10). The room then finds a free place near it.
        const Vector2 ideal = middle + (player->specRigidbody()->UnitCenter() - middle).Normalized() * 2;
        player->WarpToPoint(player->CurrentRoom()->GetBestRewardLocation({2, 2}, ideal, false).ToVector2());
    }
}

// --- Coming to rest ---

bool KickableObject::IsRollAnimation() const {
    const spkSpriteAnimationClip* clip = spriteAnimator()->currentClip;
    return clip && std::ranges::find(rollAnimations, clip->name) != rollAnimations.end();
}

void KickableObject::StopRolling(bool bounceBack) {
    spriteAnimator()->Stop();
    if (GameNetPortal::IsMultiplayerMode()) {
        // The other peer only halts its animation here; whether the barrel rests or bounces is
        // sent by the one in control.
        if (!UnderMyCtl()) return;
        if (NetProcessMgr* session = GameNetPortal::Instance()->NetProcessMgr)
            session->SendBlueDrumStopRoll(NetObjectId, bounceBack, transform()->Position());
    }
    StopRolling_Net(bounceBack);
}

void KickableObject::StopRolling_Net(bool bounceBack) {
    // A second obstacle during a bounce ends the roll, so the barrel can't go to and fro between
    // two walls.
    if (bounceBack && !m_isBouncingBack) {
        StartRoutine(HandleBounceback());
        return;
    }
    spriteAnimator()->Stop();
    if (IsRollAnimation())
        spriteAnimator()->SetFrame(static_cast<int>(spriteAnimator()->currentClip->frames.size()) - 1);
    specRigidbody()->Velocity = {};
    if (minorBreakable()) minorBreakable()->onlyVulnerableToGunfire = false;
    specRigidbody()->MovementRestrictor.Clear();
    auto& list = RoomHandler::unassignedInteractableObjects;
    const InterfaceRef<IPlayerInteractable> entry(this);
    // Players can kick it again from here. The search prevents a second entry if it is stopped
    // twice.
    if (std::ranges::find(list, entry) == list.end()) list.push_back(entry);
    // Also ends a bounce that is still running, since HandleBounceback checks this each frame.
    m_isBouncingBack = false;
}

Routine KickableObject::HandleBounceback() {
    constexpr float kDistance = 1.5f;
    if (!m_lastDirectionKicked) co_return;
    m_isBouncingBack = true;
    const IntVector2 back = -*m_lastDirectionKicked;
    // The next kick then compares its axis with the way the barrel really moved last.
    m_lastDirectionKicked = back;
    const Vector2 velocity = back.ToVector2() * rollSpeed;
    specRigidbody()->Velocity = velocity;
    PlayRoll(OrvikMathCollege::VectorToQuadrant(velocity), true);
    // Lasts as long as 1.5 units take: half a second at speed 3. The speed is set anew each frame,
    // so a contact can't slow it. The roll speed must not be zero.
    co_await During(kDistance / rollSpeed, [&] {
        if (!m_isBouncingBack) return false;
        specRigidbody()->Velocity = velocity;
        return true;
    });
    // Skipped if something else has already brought it to rest.
    if (m_isBouncingBack) StopRolling(false);
    StartRoutine(CheckPlayRoll());
}
