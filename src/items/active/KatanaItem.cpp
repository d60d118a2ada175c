/*
 * Dashes the player through enemies and breakables, remembers what he touched and damages it after
 * a delay. DoEffect fixes the direction and starts HandleDash, which runs BeginDash, then Dash,
 * then shows the sword while EndAndDamage runs beside it. During the dash KatanaPreCollision hands
 * each contact to PassThrough, which fills the two lists. SetFree undoes the movement side of
 * BeginDash, whereas the protection from harm lasts until EndAndDamage lifts it. The item may be
 * used several times in a row before its cooldown holds.
 */
#include "actors/AIActor.h"
#include "actors/HealthHaver.h"
#include "combat/shots/TrailController.h"
#include "core/CollisionLayer.h"
#include "core/OrvikTime.h"
#include "engine/audio/Audio.h"
#include "engine/gfx/Renderer.h"
#include "input/OrvikInput.h"
#include "input/TombrelActions.h"
#include "items/ItemState.h"
#include "items/active/ItemEvent.h"
#include "items/active/PlayerItem.h"
#include "physics/PhysicsEngine.h"
#include "physics/PixelCollider.h"
#include "physics/SpeculativeRigidbody.h"
#include "player/PlayerController.h"
#include "render/spkBaseSprite.h"
#include "world/breakables/MajorBreakable.h"
#include "world/explosions/Exploder.h"

namespace {
// A dash through everything; a moment later, all that was passed falls apart.
class KatanaItem : public PlayerItem {
public:
    float dashDistance = 10;
    float dashSpeed = 30;  // units a second
    float collisionDamage = 50;
    float momentaryPause = 0.25f;  // when it is above 0, the sword is shown until the cut
    float finalDelay = 0.5f;
    int sequentialValidUses = 3;  // before it has to recharge
    Ref<GameObject> trailVFXPrefab;
    Ref<GameObject> poofVFX;

    void OnItemSwitched(PlayerController* user) override {
        PlayerItem::OnItemSwitched(user);
        Sheathe(user);
    }
    void WhenDestroyed() override {
        // The two flags end at different times, so each is undone by itself: the dash may be over
        // while the user still can't be hurt.
        if (LastOwner && m_isCutting) LastOwner->healthHaver()->SetIsVulnerable(true, kReason);
        if (LastOwner && m_isDashing) {
            LastOwner->SetIsVisible(true, kReason);
            LastOwner->ToggleGunRenderers(true, kReason);
            SetFree(LastOwner);
        }
        PlayerItem::WhenDestroyed();
    }

protected:
    void OnPreDrop(PlayerController* user) override {
        PlayerItem::OnPreDrop(user);
        Sheathe(user);
    }
    void DoEffect(PlayerController* user) override {
        Audio::Post("Play_CHR_ninja_dash_01", gameObject());
        if (m_isDashing) return;
        ++m_useCount;
        // HandleDash copies m_direction, so it has to be set before the routine starts.
        if (!user->IsRemotePlayer()) Aim(user, DashDirection(user));
        s_aim.Tell(*this, user, m_direction);
        StartRoutine(HandleDash(user));
    }
    // Needs DoEffect to have counted the use first. With 3 uses allowed, the counts 1 and 2 clear
    // the cooldown at once; at 3 it stays and the count starts again from 0.
    void AfterCooldownApplied(PlayerController*) override {
        if (m_useCount < sequentialValidUses)
            ClearCooldowns();
        else
            m_useCount = 0;
    }

private:
    static constexpr const char* kReason = "katana";
    static inline const int kEnemyHitBox = CollisionMask::LayerToMask(CollisionLayer::EnemyHitBox);

    // The dashes that are left go with it.
    void Sheathe(PlayerController* user) {
        if (std::exchange(m_useCount, 0) > 0) ApplyCooldown(user);
    }
    static Vector2 DashDirection(const PlayerController* user);
    void Aim(PlayerController*, Vector2 direction) { m_direction = direction; }
    static const ItemEvent<KatanaItem, Vector2> s_aim;  // where nobody steers him

    Routine HandleDash(Ref<PlayerController> user);
    Routine Dash(Ref<PlayerController> user, Vector2 direction);
    Routine EndAndDamage(std::vector<Ref<AIActor>> actors, std::vector<Ref<MajorBreakable>> breakables,
                         Ref<PlayerController> user, Vector2 direction, Vector2 start);
    void BeginDash(PlayerController* user);
    void SetFree(PlayerController* user);
    void ShowDrawn(PlayerController* user, bool isDrawn);
    void ShowPoof(PlayerController* user) const {
        if (poofVFX) user->PlayEffectOnActor(poofVFX, {}, false);
    }
    void KatanaPreCollision(SpeculativeRigidbody*, PixelCollider*, SpeculativeRigidbody* otherBody, PixelCollider*) {
        if (PassThrough(otherBody)) PhysicsEngine::SkipCollision = true;
    }
    bool PassThrough(SpeculativeRigidbody* body);

    bool m_isDashing = false;
    bool m_isCutting = false;  // until all is cut, and the user can be hurt again
    int m_useCount = 0;
    Vector2 m_direction;  // of the dash
    std::vector<Ref<AIActor>> actorsPassed;
    std::vector<Ref<MajorBreakable>> breakablesPassed;
    Ref<TrailController> m_trail;
};
CLASS(KatanaItem, PlayerItem, dashDistance, dashSpeed, collisionDamage, momentaryPause, finalDelay, sequentialValidUses,
      trailVFXPrefab, poofVFX);

const ItemEvent<KatanaItem, Vector2> KatanaItem::s_aim("KatanaItem.Aim", &KatanaItem::Aim);

// Whoever stands dashes to where he aims: on the spot it would cut nobody, and still count as a use.
Vector2 KatanaItem::DashDirection(const PlayerController* user) {
    const Vector2 walk = OrvikInput::HasInstanceForPlayer(user->PlayerIDX)
                             ? OrvikInput::GetInstanceForPlayer(user->PlayerIDX)->ActiveActions()->Move.Value()
                             : user->LastCommandedDirection();
    // The length is of no matter, since Dash normalizes it: aiming at (8, 3) from (5, 3) gives (3,
    // 0), a dash to the right at full speed.
    return walk != Vector2() ? walk : Vector2(user->unadjustedAimPoint) - user->CenterPosition();
}

Routine KatanaItem::HandleDash(Ref<PlayerController> user) {
    Vector2 start = user->sprite()->WorldCenter();
    Vector2 direction = m_direction;
    BeginDash(user);
    co_await Dash(user, direction);

    user->SetIsVisible(true, kReason);
    ShowDrawn(user, true);
    ShowPoof(user);
    // Not awaited, so the cut keeps its own time beside the pose. The lists go over as copies, for
    // the next BeginDash clears them.
    StartRoutine(EndAndDamage(actorsPassed, breakablesPassed, user, direction, start));
    if (momentaryPause > 0) co_await Seconds(finalDelay);
    ShowDrawn(user, false);
    SetFree(user);
}

void KatanaItem::BeginDash(PlayerController* user) {
    m_isDashing = m_isCutting = true;
    ShowPoof(user);
    actorsPassed.clear();
    breakablesPassed.clear();
    user->SetIsVisible(false, kReason);
    user->SetInputOverride(kReason);
    user->healthHaver()->SetIsVulnerable(false, kReason);
    if (trailVFXPrefab) {
        Vector2 center = user->sprite()->WorldCenter();
        m_trail = GameObject::Instantiate(trailVFXPrefab, center, {}, user->transform())
                      ->GetComponentInChildren<TrailController>();
        m_trail->boneSpawnOffset = center - user->specRigidbody()->Position().UnitPosition();
    }
    user->IsCarriedOverPits.Hold(this);
    // The hit box has to meet enemies' hit boxes for the handler to hear of them; the handler then
    // calls the collision off. One without the other would either miss enemies or stop at them.
    user->specRigidbody()->HitboxPixelCollider()->CollisionLayerCollidableOverride |= kEnemyHitBox;
    user->specRigidbody()->OnPreRigidbodyCollision.Add<&KatanaItem::KatanaPreCollision>(this);
}

Routine KatanaItem::Dash(Ref<PlayerController> user, Vector2 direction) {
    // Who doesn't move meets nobody, but may stand in somebody's way already.
    for (SpeculativeRigidbody* body :
         PhysicsEngine::Instance()->GetOverlappingRigidbodies(user->specRigidbody(), kEnemyHitBox))
        PassThrough(body);
    // 10 units at 30 a second take a third of a second. The lower bound keeps the time above 0 for
    // a distance of 0.
    float duration = std::max(0.0001f, dashDistance / dashSpeed);
    // Starts a frame below 0, as the first pass adds a whole frame before anything has moved.
    for (float elapsed = -OrvikTime::DeltaTime(); elapsed < duration;) {
        // The cut of an earlier dash may fall into this one and end the protection, so it is
        // renewed each frame.
        user->healthHaver()->SetIsVulnerable(false, kReason);
        float frameTime = OrvikTime::DeltaTime();
        elapsed += frameTime;
        // A long frame must not carry him past the whole distance: at 0.5 seconds the speed falls
        // to 10 / 0.5 = 20, while at 0.02 the limit of 500 leaves it at 30. A frame of 0 would
        // divide by zero.
        float speed = frameTime > 0 ? std::min(dashSpeed, dashDistance / frameTime) : dashSpeed;
        user->specRigidbody()->Velocity = direction.Normalized() * speed;
        co_await NextFrame();
    }
}

void KatanaItem::ShowDrawn(PlayerController* user, bool isDrawn) {
    user->ToggleGunRenderers(!isDrawn, kReason);
    renderer()->SetEnabled(isDrawn);
    if (!isDrawn) return;
    transform()->SetLocalPosition({-0.125f, 0.125f, 0});
    transform()->SetLocalRotation(Quaternion::AroundZ(280));
}

// Called at the end of the dash, or when the item is destroyed in the middle of it. Vulnerability
// isn't touched here.
void KatanaItem::SetFree(PlayerController* user) {
    user->specRigidbody()->HitboxPixelCollider()->CollisionLayerCollidableOverride &= ~kEnemyHitBox;
    user->specRigidbody()->OnPreRigidbodyCollision.Remove<&KatanaItem::KatanaPreCollision>(this);
    // Whatever he has ended up in lets him out.
    if (PhysicsEngine::HasInstance())
        PhysicsEngine::Instance()->RegisterOverlappingGhostCollisionExceptions(user->specRigidbody());
    user->IsCarriedOverPits.LetGo(this);
    user->ClearInputOverride(kReason);
    m_isDashing = false;
    if (m_trail) m_trail->DisconnectFromSpecRigidbody();
    m_trail = nullptr;
}

// True only the first time a target comes up. An enemy touched in four frames is thus held up once
// and later cut once.
template <class T>
static bool Remember(std::vector<Ref<T>>& passed, T* target) {
    if (std::find(passed.begin(), passed.end(), target) != passed.end()) return false;
    passed.emplace_back(target);
    return true;
}

// True means he goes through. A secret door stops him but is still remembered, and so comes up for
// damage with the rest.
bool KatanaItem::PassThrough(SpeculativeRigidbody* body) {
    AIActor* enemy = body->aiActor();
    MajorBreakable* breakable = body->majorBreakable();
    if (enemy && Remember(actorsPassed, enemy)) enemy->DelayActions(1);
    if (breakable) Remember(breakablesPassed, breakable);
    // Behind a hidden door he would be shut in.
    return enemy || (breakable && !breakable->IsSecretDoor) || body->projectile();
}

Routine KatanaItem::EndAndDamage(std::vector<Ref<AIActor>> actors, std::vector<Ref<MajorBreakable>> breakables,
                                 Ref<PlayerController> user, Vector2 direction, Vector2 start) {
    constexpr float kForce = 13, kRadius = 5, kDamageToThings = 100;
    co_await Seconds(finalDelay);
    Exploder::DoLinearPush(user->sprite()->WorldCenter(), start, kForce, kRadius);
    user->healthHaver()->SetIsVulnerable(true, kReason);
    m_isCutting = false;
    // Each enemy takes collisionDamage once, 50 by default; breakables take a fixed 100 unless
    // they are safe from this user.
    for (AIActor* enemy : actors)
        if (enemy) enemy->healthHaver()->ApplyDamage(collisionDamage, direction, "Katana");
    for (MajorBreakable* breakable : breakables)
        if (breakable && !breakable->IsSafeFrom(user.Get())) breakable->ApplyDamage(kDamageToThings, direction, false);
}
}  // namespace
STATE(KatanaItem, m_useCount);
