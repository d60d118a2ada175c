/*
 * Trigger makes the hook and starts HandleGrapple on the user. That routine launches the hook and
 * then, frame by frame, stretches the chain, looks for items and lets IsOver act on m_caught. The
 * impact callbacks note in m_caught what was struck, and the damage and the pulling follow in the
 * routine. When the loop ends, Release gives back what was changed on the user and the catch, and
 * Finish destroys the hook and reports through FinishedCallback.
 */
#include "items/active/GrappleModule.h"

#include "actors/AIActor.h"
#include "actors/HealthHaver.h"
#include "actors/KnockbackDoer.h"
#include "ai/BehaviorSpeculator.h"
#include "combat/modifiers/HomingModifier.h"
#include "combat/shots/Projectile.h"
#include "core/OrvikTime.h"
#include "core/Vector3Extensions.h"
#include "dungeon/rooms/RoomHandler.h"
#include "engine/audio/Audio.h"
#include "engine/scene/Routines.h"
#include "items/Barter.h"
#include "items/IPlayerInteractable.h"
#include "items/PickupObject.h"
#include "items/shops/ShopItemController.h"
#include "items/synergies/CustomSynergyType.h"
#include "physics/CollisionData.h"
#include "physics/PhysicsEngine.h"
#include "physics/SpeculativeRigidbody.h"
#include "player/PlayerController.h"
#include "render/spkBaseSprite.h"
#include "render/spkTiledSprite.h"
#include "world/breakables/MinorBreakable.h"

CLASS(GrappleModule, Object, GrapplePrefab, GrappleSpeed, GrappleRetractSpeed, DamageToEnemies, EnemyKnockbackForce);

namespace {
constexpr const char* kReason = "grapple";
constexpr const char* kHit = "Play_WPN_metalbullet_impact_01";
constexpr float kItemArrived = 0.5f, kUserArrived = 1.5f;
}  // namespace

// Needs a living hook: m_extantGrapple is not tested here, so callers must have done it.
SpeculativeRigidbody* GrappleModule::Hook() const { return m_extantGrapple->GetComponent<SpeculativeRigidbody>(); }

// --- Beginning and end ---

void GrappleModule::Trigger(PlayerController* user) {
    // The user and the hook must be set before the routine starts, for Launch and the callbacks
    // use them.
    m_lastUser = user;
    m_extantGrapple = GameObject::Instantiate(GrapplePrefab, user->CenterPosition());
    m_isDone = false;
    m_caught = Caught::Nothing;
    m_lastCoroutine = user->StartRoutine(this, HandleGrapple(this, user));
}

void GrappleModule::Launch(PlayerController* user) {
    SpeculativeRigidbody* hook = Hook();
    hook->AddCollisionLayerIgnoreOverride(CollisionMask::LayerToMask(CollisionLayer::EnemyBulletBlocker));
    PhysicsEngine::Instance()->OnPostRigidbodyMovement.Add<&GrappleModule::PostMovementUpdate>(this);
    Vector2 way = Vector2(user->unadjustedAimPoint) - user->CenterPosition();
    // The hook starts inside the user's own body and would strike it at once.
    hook->RegisterSpecificCollisionException(user->specRigidbody());
    hook->Velocity = way.Normalized() * GrappleSpeed;
    hook->Reinitialize();
    hook->OnTileCollision.Add<&GrappleModule::ImpactedTile>(this);
    hook->OnRigidbodyCollision.Add<&GrappleModule::ImpactedRigidbody>(this);
    hook->OnPreRigidbodyCollision.Add<&GrappleModule::OnPreCollision>(this);
    // Negative means that no pull has begun. ReelIn and PullUser measure the distance on their
    // first step and then leave it alone.
    m_distance = -1;
    m_traveled = 0;
    StretchChain(user);
}

Routine GrappleModule::HandleGrapple(Ref<GrappleModule> self, Ref<PlayerController> user) {
    Launch(user);
    // Destroying the hook from outside ends the loop as well, at the next step, and Release and
    // Finish still run.
    while (!m_isDone && m_extantGrapple && !user->healthHaver()->IsDead()) {
        StretchChain(user);
        CatchItem(user);
        m_isDone = IsOver(user);
        if (!m_isDone) co_await NextFrame();
    }
    Release(user);
    Finish();
}

// Doesn't ask what was caught: it takes back PullUser's changes even where PullUser never ran. The
// reason must be the one given there, or the user would stay invulnerable and flying.
void GrappleModule::Release(PlayerController* user) {
    user->PostProcessProjectile.Remove<&GrappleModule::HandleNinjaToolsSynergy>(this);
    user->healthHaver()->SetIsVulnerable(true, kReason);
    user->SetIsFlying(false, kReason);
    user->IsMovedByOthers.LetGo(m_extantGrapple);
    // However far the thing has come, it lies there now: no wall would stop it.
    SpeculativeRigidbody* pulled = m_impactedItem ? m_impactedItem->specRigidbody() : nullptr;
    if (pulled) pulled->Velocity = {};
    m_impactedItem = nullptr;
    // Does nothing after a successful theft, for PullShopItem has emptied the field by then.
    PutWareBack();
}

// What he hasn't got stands in the shop as before.
void GrappleModule::PutWareBack() {
    ShopItemController* ware = std::exchange(m_impactedShopItem, nullptr);
    if (!ware) return;
    ware->sprite()->transform()->SetPosition(m_shelf);
    // ImpactedRigidbody had switched the body off; it comes back only once the ware is on its
    // shelf again.
    ware->specRigidbody()->SetEnabled(true);
    ware->specRigidbody()->Reinitialize();
}

void GrappleModule::Finish() {
    m_isDone = true;
    m_lastUser = nullptr;
    if (PhysicsEngine::HasInstance())
        PhysicsEngine::Instance()->OnPostRigidbodyMovement.Remove<&GrappleModule::PostMovementUpdate>(this);
    ClearExtantGrapple();
    // Comes last, so that listeners find the hook gone and m_isDone set.
    FinishedCallback();
}

// Leaves the hook and FinishedCallback to HandleGrapple, which sees m_isDone at its next step and
// runs Release again, then Finish. The second Release finds no catch left to put back, since the
// first has cleared both.
void GrappleModule::ForceEndGrapple() {
    if (m_isDone) return;
    if (m_lastUser) Release(m_lastUser);
    m_isDone = true;
    m_lastUser = nullptr;
    if (PhysicsEngine::HasInstance())
        PhysicsEngine::Instance()->OnPostRigidbodyMovement.Remove<&GrappleModule::PostMovementUpdate>(this);
}

void GrappleModule::ForceEndGrappleImmediate() {
    if (m_isDone) return;
    if (m_lastUser) {
        // Stopped first, or the routine would later release and report a second time.
        if (m_lastCoroutine) m_lastUser->StopRoutine(m_lastCoroutine);
        Release(m_lastUser);
    }
    Finish();
}

void GrappleModule::ClearExtantGrapple() {
    if (m_extantGrapple) m_extantGrapple->Destroy();
    m_extantGrapple = nullptr;
}

// --- Each frame ---

void GrappleModule::StretchChain(const PlayerController* user) {
    constexpr float kPixels = 16, kShortest = 3;
    Vector2 way = Hook()->UnitCenter() - user->CenterPosition();
    auto* chain = m_extantGrapple->GetComponentInChildren<spkTiledSprite>();
    // 16 pixels to the unit: 4.5 units give 72 pixels, while 0.1 would give 2 and is raised to 3.
    chain->SetDimensions({std::max(kShortest, std::round(way.Magnitude() * kPixels)), chain->dimensions().y});
    m_extantGrapple->transform()->SetRotation(Quaternion::AroundZ(ToAngle(way)));
}

void GrappleModule::PostMovementUpdate() {
    // Stretched once more after the physics has moved the bodies, so that the chain doesn't lag
    // behind the hook.
    if (m_lastUser && m_extantGrapple) StretchChain(m_lastUser);
}

void GrappleModule::CatchItem(PlayerController* user) {
    // A wall or a ware doesn't stop the search: an item that comes near during such a pull takes
    // its place.
    if (m_caught == Caught::Item || m_caught == Caught::Enemy || !user->CurrentRoom()) return;
    if (user->IsRemotePlayer()) return;  // what lies here is another's
    IPlayerInteractable* nearest = user->CurrentRoom()->GetNearestInteractable(Hook()->UnitCenter(), 1, user);
    // Only the nearest thing counts. If that is no item, nothing is caught, even with an item just
    // behind it.
    auto* item = dynamic_cast<PickupObject*>(nearest);
    if (!item || item->IsBeingEyedByRat()) return;
    Audio::Post(kHit, sourceGameObject);
    // On its way back the hook is to pass everything else.
    Hook()->CollideWithOthers = false;
    m_caught = Caught::Item;
    m_impactedItem = item;
}

bool GrappleModule::IsOver(PlayerController* user) {
    switch (m_caught) {
        case Caught::Enemy: StrikeEnemy(user); return true;
        case Caught::Item: return PullItem(user);
        case Caught::ShopItem: return PullShopItem(user);
        case Caught::Wall: return PullUser(user);
        case Caught::Nothing: break;
    }
    return false;
}

void GrappleModule::StrikeEnemy(const PlayerController* user) const {
    constexpr float kStunned = 3;
    // The enemy may have vanished since the impact. IsOver ends the throw all the same, so a hit
    // counts once.
    if (!m_impactedEnemy) return;
    Vector2 way = (Hook()->UnitCenter() - user->CenterPosition()).Normalized();
    m_impactedEnemy->healthHaver()->ApplyDamage(DamageToEnemies, way, "Grapple");
    if (auto* knockback = m_impactedEnemy->knockbackDoer()) knockback->ApplyKnockback(way, EnemyKnockbackForce);
    if (auto* speculator = m_impactedEnemy->behaviorSpeculator()) speculator->Stun(kStunned);
}

// Whether it has arrived.
bool GrappleModule::ReelIn(const PlayerController* user) {
    Vector2 way = user->CenterPosition() - Hook()->UnitCenter();
    // Measured once, at the start. With 5 units and a speed of 10 the pull ends after half a
    // second at the latest, even if something holds the hook up or the user runs away.
    if (m_distance < 0) m_distance = way.Magnitude();
    m_traveled += GrappleSpeed * OrvikTime::DeltaTime();
    Hook()->Velocity = way.Normalized() * GrappleSpeed;
    return m_traveled >= m_distance ||
           Vector2::Distance(user->specRigidbody()->UnitCenter(), Hook()->UnitCenter()) < kItemArrived;
}

bool GrappleModule::PullItem(const PlayerController* user) {
    Audio::Post(kHit, sourceGameObject);
    bool hasArrived = ReelIn(user);
    if (!m_impactedItem) return true;  // taken on the way
    // With a body the item moves along at the hook's speed; without one it is set down on the hook
    // each frame.
    if (SpeculativeRigidbody* body = m_impactedItem->specRigidbody())
        body->Velocity = Hook()->Velocity;
    else
        m_impactedItem->sprite()->PlaceAtPositionByAnchor(Hook()->UnitCenter(), spkBaseSprite::Anchor::MiddleCenter);
    return hasArrived;
}

bool GrappleModule::PullShopItem(const PlayerController* user) {
    bool hasArrived = ReelIn(user);
    // A locked ware stays where it is and the hook comes back alone, as it does for a remote user,
    // for whom no ware was noted.
    if (!m_impactedShopItem || m_impactedShopItem->Locked) return hasArrived;
    m_impactedShopItem->sprite()->PlaceAtPositionByAnchor(Hook()->UnitCenter(), spkBaseSprite::Anchor::MiddleCenter);
    // What is of no use to him goes back.
    if (hasArrived && Barter::IsOfUse(*m_impactedShopItem->item, *m_lastUser))
        std::exchange(m_impactedShopItem, nullptr)->ForceSteal(m_lastUser);
    return hasArrived;
}

bool GrappleModule::PullUser(PlayerController* user) {
    Audio::Post("Play_OBJ_hook_pull_01", sourceGameObject);
    // In this state of the room the hook ends at the wall without moving the user.
    if (user->CurrentRoom() && user->CurrentRoom()->AdditionalRoomState == RoomHandlerCustomRoomState::DIZE_PHASE_THREE)
        return true;
    Vector2 way = Hook()->UnitCenter() - user->CenterPosition();
    if (m_distance < 0) {
        m_distance = way.Magnitude();
        // Inside the first step only, so that the handler is added once; Release removes it.
        if (user->HasActiveBonusSynergy(CustomSynergyType::NINJA_TOOLS))
            user->PostProcessProjectile.Add<&GrappleModule::HandleNinjaToolsSynergy>(this);
    }
    user->healthHaver()->SetIsVulnerable(false, kReason);
    user->IsMovedByOthers.Hold(m_extantGrapple);
    user->SetIsFlying(true, kReason);
    user->specRigidbody()->Velocity = way.Normalized() * GrappleRetractSpeed;
    m_traveled += GrappleRetractSpeed * OrvikTime::DeltaTime();
    // Covering the measured distance ends the pull even when an obstacle keeps the user away from
    // the hook: 6 units at a speed of 10 take 0.6 seconds at most.
    return m_traveled >= m_distance ||
           Vector2::Distance(user->specRigidbody()->UnitCenter(), Hook()->UnitCenter()) < kUserArrived;
}

void GrappleModule::HandleNinjaToolsSynergy(Projectile* sourceProjectile, float) {
    constexpr float kRadius = 12, kTurn = 720;
    auto* homing = sourceProjectile->GetComponent<HomingModifier>();
    if (!homing) {
        homing = sourceProjectile->gameObject()->AddComponent<HomingModifier>();
        // Zeroed, so that a new modifier gets exactly the two values below and not its own
        // defaults.
        homing->HomingRadius = homing->AngularVelocity = 0;
    }
    // Only ever raised: a projectile with radius 8 and turn 900 ends with 12 and 900.
    homing->HomingRadius = std::max(kRadius, homing->HomingRadius);
    homing->AngularVelocity = std::max(kTurn, homing->AngularVelocity);
}

// --- What the hook strikes ---

void GrappleModule::OnPreCollision(SpeculativeRigidbody*, PixelCollider*, SpeculativeRigidbody* otherRigidbody,
                                   PixelCollider*) {
    // With its catch made, the hook flies through everything.
    if (m_caught == Caught::Item || m_caught == Caught::Enemy) {
        PhysicsEngine::SkipCollision = true;
    } else if (otherRigidbody->GetComponent<PlayerController>()) {
        PhysicsEngine::SkipCollision = true;
    } else if (auto* breakable = otherRigidbody->GetComponent<MinorBreakable>()) {
        if (!breakable->IsBroken()) breakable->Break();
        // Broken or not, it doesn't stop the hook, so no impact follows and m_caught stays as it
        // was.
        PhysicsEngine::SkipCollision = true;
    }
}

void GrappleModule::ImpactedRigidbody(CollisionData* rigidbodyCollision) {
    SpeculativeRigidbody* other = rigidbodyCollision->OtherRigidbody;
    if (AIActor* enemy = other->aiActor()) {
        m_caught = Caught::Enemy;
        m_impactedEnemy = enemy;
    } else if (auto* wares = other->GetComponent<ShopItemController>()) {
        Audio::Post(kHit, sourceGameObject);
        m_caught = Caught::ShopItem;
        const bool isHis = !m_lastUser || !m_lastUser->IsRemotePlayer();
        // For a remote user the ware is left untouched; m_caught alone makes the hook return.
        if (!isHis) return;
        m_impactedShopItem = wares;
        // Noted before PullShopItem moves the picture, for PutWareBack needs the old place.
        m_shelf = wares->sprite()->transform()->Position();
        other->SetEnabled(false);
    } else {
        // Whatever is neither enemy nor ware holds like a wall, and the user is pulled to it.
        m_caught = Caught::Wall;
    }
    rigidbodyCollision->MyRigidbody->Velocity = {};
}

void GrappleModule::ImpactedTile(CollisionData* tileCollision) {
    m_caught = Caught::Wall;
    tileCollision->MyRigidbody->Velocity = {};
}
