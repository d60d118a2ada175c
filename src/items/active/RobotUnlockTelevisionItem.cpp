/*
 * Lets a television be carried, dropped by a dodge roll, or thrown. HandleRoll drops it when its
 * owner starts to roll; DoEffect drops it too, but swaps the debris for a rigidbody and a
 * ThrownTelevision, which moves it along a curve. That helper makes the item interactable after
 * landing, turns it into falling debris over a pit, and removes itself and the body when the roll
 * is done. The roll listener belongs to m_owner and has to be taken off whenever the item leaves
 * him.
 */
#include "items/active/RobotUnlockTelevisionItem.h"

#include "core/OrvikTime.h"
#include "core/Vector2Extensions.h"
#include "dungeon/Dungeon.h"
#include "dungeon/cells/PitEdge.h"
#include "dungeon/rooms/RoomHandler.h"
#include "engine/audio/Audio.h"
#include "engine/math/Mathf.h"
#include "items/IPlayerInteractable.h"
#include "physics/PhysicsEngine.h"
#include "physics/PixelCollider.h"
#include "physics/SpeculativeRigidbody.h"
#include "player/PlayerController.h"
#include "render/spkBaseSprite.h"
#include "render/spkSpriteAnimationClip.h"
#include "render/spkSpriteAnimator.h"
#include "run/GameManager.h"
#include "world/debris/DebrisObject.h"

CLASS(RobotUnlockTelevisionItem, PlayerItem, RollStats);

namespace {
// The roll of one that was thrown, beside it until that is over.
class ThrownTelevision : public OrvikBehaviour {
public:
    void Roll(const RizovOrivStats& stats, Vector2 direction) { StartRoutine(HandleBrindlecrest(stats, direction)); }

private:
    // Takes the stats by value, as the routine runs on over many frames after the call has
    // returned.
    Routine HandleBrindlecrest(RizovOrivStats stats, Vector2 direction);
    // The curve is read as the share of the whole distance covered by a given time, not as a
    // speed. Time and result are both held between 0 and 1, so a last frame beyond the end can't
    // overshoot.
    static float PartAt(const RizovOrivStats& stats, float time) {
        return Mathf::Clamp01(stats.speed.Evaluate(Mathf::Clamp01(time / stats.time)));
    }
    void Land();
    bool HandlePitfall();
    void StayOffPits(SpeculativeRigidbody* body, IntVector2 previousPixelOffset, IntVector2 pixelOffset,
                     bool& validLocation) {
        // Only turns a valid step into an invalid one, so a refusal by another restrictor stands.
        // In the air it lets everything pass, which allows a throw across a pit.
        if (validLocation && m_isOnGround &&
            PitEdge::IsCrossedBy(*body->PrimaryPixelCollider(), previousPixelOffset, pixelOffset))
            validLocation = false;
    }

    bool m_isOnGround = false;
};
CLASS(ThrownTelevision, OrvikBehaviour);

Routine ThrownTelevision::HandleBrindlecrest(RizovOrivStats stats, Vector2 direction) {
    constexpr float kLanding = 0.39f;
    // Needs the body, so AddBody must have run before. It isn't taken off again, since the body is
    // destroyed when the roll ends.
    specRigidbody()->MovementRestrictor.Add<&ThrownTelevision::StayOffPits>(this);
    if (spriteAnimator() && spriteAnimator()->DefaultClip())
        spriteAnimator()->PlayForDuration(spriteAnimator()->DefaultClip()->name, stats.time);
    float elapsed = 0;
    while (elapsed < stats.time) {
        float before = PartAt(stats, elapsed);
        elapsed += OrvikTime::DeltaTime();
        // Takes the difference between two points of the curve. With a distance of 6, going from
        // 0.50 to 0.55 in 0.02 s is 0.3 units, a velocity of 15.
        float distance = (PartAt(stats, elapsed) - before) * stats.distance;
        // The lower bound avoids a division by zero in a frame that takes no time.
        specRigidbody()->Velocity = direction.Normalized() * (distance / std::max(OrvikTime::DeltaTime(), 0.001f));
        // The exchange lets the landing happen once, in the first frame past 0.39 seconds.
        if (elapsed > kLanding && !std::exchange(m_isOnGround, true)) Land();
        // By then HandlePitfall has destroyed the body and this component, so the routine must not
        // go on.
        if (m_isOnGround && HandlePitfall()) co_return;
        co_await NextFrame();
    }
    if (spriteAnimator()) spriteAnimator()->StopAndResetFrame();
    // The item itself stays behind; only what was added for the roll goes.
    GameObject::Destroy(specRigidbody());
    GameObject::Destroy(this);
}

// Somebody may take it again.
void ThrownTelevision::Land() {
    GameManager::Instance()->Dungeon()->dungeonDustups.InstantiateLandDustup(specRigidbody()->UnitBottomCenter());
    auto* item = GetComponent<PlayerItem>();
    item->ForceAsExtant = true;
    auto& loose = RoomHandler::unassignedInteractableObjects;
    InterfaceRef<IPlayerInteractable> taken(item);
    // Looks first, so that an item already in the list isn't entered twice.
    if (std::ranges::find(loose, taken) == loose.end()) loose.push_back(taken);
}

bool ThrownTelevision::HandlePitfall() {
    if (!GameManager::Instance()->Dungeon()->ShouldReallyFall(specRigidbody()->UnitCenter())) return false;
    // From here on the debris does the falling, so the body and this helper are given up.
    auto* debris = gameObject()->AddComponent<DebrisObject>();
    debris->canRotate = false;
    debris->Trigger({}, 0.01f);
    GameObject::Destroy(specRigidbody());
    GameObject::Destroy(this);
    return true;
}

// Gives the dropped television a body at the thrower's feet, ready to be moved by velocity.
// Position and collider have to be set before Reinitialize, and the exceptions come after it.
SpeculativeRigidbody* AddBody(GameObject* television, const PlayerController* thrower) {
    auto* body = television->AddComponent<SpeculativeRigidbody>();
    body->RegenerateCache();  // somebody may have asked for one before
    television->transform()->SetPosition(ToVector3ZisY(thrower->specRigidbody()->UnitBottomLeft()));
    auto collider = New<PixelCollider>();
    collider->ColliderGenerationMode = PixelCollider::PixelColliderGeneration::Manual;
    collider->CollisionLayer = CollisionLayer::LowObstacle;
    // A fixed box, 11 wide and 10 high, from 2 to 13 across and from 3 to 13 up, whatever the
    // sprite looks like.
    collider->ManualOffsetX = 2;
    collider->ManualOffsetY = 3;
    collider->ManualWidth = 11;
    collider->ManualHeight = 10;
    body->PixelColliders.push_back(collider);
    body->Reinitialize();
    // The television starts inside its thrower and perhaps other bodies; without these exceptions
    // it could be stuck from the start.
    PhysicsEngine::Instance()->RegisterOverlappingGhostCollisionExceptions(body);
    body->RegisterSpecificCollisionException(thrower->specRigidbody());
    return body;
}
}  // namespace

void RobotUnlockTelevisionItem::Pickup(PlayerController* player) {
    m_owner = player;
    player->OnRollStarted.Add<&RobotUnlockTelevisionItem::HandleRoll>(this);
    PlayerItem::Pickup(player);
}

// May be called twice, as when a dropped item is destroyed later: the owner is cleared, so the
// second call removes nothing.
void RobotUnlockTelevisionItem::LeaveOwner() {
    if (m_owner) m_owner->OnRollStarted.Remove<&RobotUnlockTelevisionItem::HandleRoll>(this);
    m_owner = nullptr;
}

void RobotUnlockTelevisionItem::OnPreDrop(PlayerController* user) {
    LeaveOwner();
    PlayerItem::OnPreDrop(user);
}

void RobotUnlockTelevisionItem::WhenDestroyed() {
    LeaveOwner();
    PlayerItem::WhenDestroyed();
}

// Nobody moves it from where it fell.
void RobotUnlockTelevisionItem::HandleRoll(PlayerController* player, Vector2) {
    constexpr float kMass = 10'000'000;
    // Dropped without force, while a throw uses 7. The result may be null, and then there is
    // nothing to make heavy.
    if (DebrisObject* dropped = player->DropActiveItem(this, 0)) dropped->inertialMass = kMass;
    Audio::Post("Play_OBJ_item_throw_01", GameManager::Instance()->gameObject());
}

void RobotUnlockTelevisionItem::DoEffect(PlayerController* user) {
    constexpr float kForce = 7;
    Audio::Post("Play_OBJ_item_throw_01", GameManager::Instance()->gameObject());
    // Aim is measured from the middle of the user's sprite. Its length doesn't matter, since the
    // roll normalizes it.
    Vector2 direction = Vector2(user->unadjustedAimPoint) - Vector2(user->sprite()->WorldCenter());
    DebrisObject* debris = user->DropActiveItem(this, kForce);
    if (!debris) return;
    GameObject* television = debris->gameObject();
    // The debris would move the object on its own, beside the body that is added next.
    GameObject::Destroy(debris);
    AddBody(television, user);
    television->AddComponent<ThrownTelevision>()->Roll(RollStats, direction);
}
