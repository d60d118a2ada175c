/*
 * Bullets are steered along a circle in two ways: one behavior gathers a ring and then throws it,
 * the other turns a bar until its actor dies. Both keep a list of slots, with an angle and a
 * bullet that may be null. As they run, they advance the angles, empty the slots whose bullet no
 * longer passes IsHeldBy, and let Carry set a velocity toward the next place. Hold has to come
 * before that, since it switches on the manual control that IsHeldBy looks for. The ring moves
 * through timed states: Upkeep counts the timer down and ContinuousUpdate acts on it. Its leftover
 * bullets are released, those of the bar destroyed.
 */
#include "actors/AIActor.h"
#include "actors/AIAnimator.h"
#include "actors/AIBulletBank.h"
#include "actors/KnockbackDoer.h"
#include "ai/BasicAttackBehavior.h"
#include "ai/BehaviorSpeculator.h"
#include "ai/TargetBehaviorBase.h"
#include "combat/shots/Projectile.h"
#include "core/CollisionLayer.h"
#include "core/OrvikMathCollege.h"
#include "core/OrvikTime.h"
#include "core/Vector2Extensions.h"
#include "dungeon/Dungeon.h"
#include "dungeon/cells/DungeonData.h"
#include "engine/gfx/Light.h"
#include "engine/math/Mathf.h"
#include "physics/CollisionData.h"
#include "physics/PhysicsEngine.h"
#include "physics/PixelCollider.h"
#include "physics/SpeculativeRigidbody.h"
#include "player/PlayerController.h"
#include "render/spkBaseSprite.h"
#include "render/spkSpriteAnimationClip.h"
#include "render/spkSpriteAnimator.h"
#include "run/GameManager.h"
#include "world/SpawnManager.h"

// Creatures that keep bullets on a circle around a point of their body.

namespace {
// Stops the bullet's own motion and marks it as steered from here. IsHeldBy checks that mark, so a
// bullet without it would lose its slot at the next update.
void Hold(Projectile& bullet) {
    bullet.specRigidbody()->Velocity = {};
    bullet.ManualControl = true;
}
// The flag alone is not enough: the collision mask is worked out again after it has changed.
void SetTouchesEnemies(Projectile& bullet, bool value) {
    bullet.collidesWithEnemies = value;
    bullet.UpdateCollisionMask();
}
// Within this frame, or the host's if that is longer.
void Carry(Projectile& bullet, Vector2 place, Vector2 center) {
    constexpr float kAlong = 270;  // counter-clockwise, from the way to the center
    const float time = std::max(OrvikTime::DeltaTime(), Time::DeltaTime());
    // With both clocks at zero there is nothing to divide by, so the bullet keeps the velocity it
    // had.
    if (time <= 0) return;
    // The velocity covers the whole gap in one step: half a unit in 0.02 seconds gives 25 units a
    // second. The position itself is left to the physics body.
    bullet.specRigidbody()->Velocity = (place - Vector2(bullet.transform()->Position())) / time;
    // A bullet to the right of the center sees it at 180 degrees; 180 + 270 = 450, which is 90, so
    // it points up, along its counter-clockwise way.
    if (bullet.shouldRotate) bullet.transform()->SetEulerAngles({0, 0, ToAngle(center - place) + kAlong});
    bullet.ResetDistance();
}
// Objects of dead bullets serve again, and then they may be someone else's.
bool IsHeldBy(const AIActor& actor, const Projectile* bullet) {
    // Manual control alone would also fit a bullet that another creature holds, so the owner or
    // the shooter must match too. Conjured bullets are given just a shooter by UseSkill2, caught
    // ones get both in Catch.
    return bullet && bullet->gameObject()->IsActive() && bullet->ManualControl &&
           (bullet->Owner() == &actor || bullet->Shooter() == actor.specRigidbody());
}
// Tile collision is switched on whatever it was before, so a bullet that passed through walls on
// the circle can hit them once it has left.
void LetGo(Projectile& bullet) {
    bullet.ManualControl = false;
    bullet.specRigidbody()->CollideWithTileMap = true;
}
}  // namespace

ENUM(WizardSpinShootBehaviorSpinShootState, None = 0, Spawn = 1, Prefire = 2, Fire = 3);

// Conjures up a ring of bullets, catches what the players shoot into it, and throws all of them, one after the other.
class WizardSpinShootBehavior : public BasicAttackBehavior {
public:
    using SpinShootState = WizardSpinShootBehaviorSpinShootState;

    std::string OverrideBulletName;
    Ref<Transform> ShootPoint;
    // Slots to fill before Spawn ends. Bullets caught by then count too: with 8 here and 2 caught,
    // 6 are conjured. Those caught during Prefire come on top.
    int NumBullets = 0;
    int BulletCircleSpeed = 0;  // degrees a second
    float BulletCircleRadius = 0;
    float FirstSpawnDelay = 0;
    float SpawnDelay = 0;
    // Adds the length of the attack clip to PrefireDelay.
    bool PrefireUseAnimTime = false;
    float PrefireDelay = 0;
    float FirstFireDelay = 0;
    float FireDelay = 0;
    float LeadAmount = 0;  // how far it aims ahead of the target, from 0 to 1
    std::string CastVfx;
    std::vector<Ref<Light>> CastLights;

    void Start() override {
        BasicAttackBehavior::Start();
        SpeculativeRigidbody* body = m_aiActor->specRigidbody();
        IntVector2 offset = PhysicsEngine::UnitToPixel(Center() - Vector2(m_aiActor->transform()->Position()));
        int radius = PhysicsEngine::UnitToPixel(BulletCircleRadius);
        m_bulletCatcher = New<PixelCollider>();
        m_bulletCatcher->ColliderGenerationMode = PixelColliderGeneration::Circle;
        m_bulletCatcher->CollisionLayer = CollisionLayer::BulletBlocker;
        m_bulletCatcher->IsTrigger = true;
        // The offsets give the corner of the circle's bounding square, not its center. With a
        // center at (10, 20) pixels and a radius of 32 they are -22 and -12, and the diameter is
        // 64.
        m_bulletCatcher->ManualOffsetX = offset.x - radius;
        m_bulletCatcher->ManualOffsetY = offset.y - radius;
        m_bulletCatcher->ManualDiameter = 2 * radius;
        m_bulletCatcher->Regenerate(m_aiActor->transform());
        body->PixelColliders.push_back(m_bulletCatcher);
        PhysicsEngine::UpdatePosition(body);
        // HandleTrigger is registered once for the actor's whole life and decides by the state
        // whether a bullet may be caught.
        body->OnTriggerCollision.Add<&WizardSpinShootBehavior::HandleTrigger>(this);
        SetLights(false);
    }

    void Upkeep() override {
        BasicAttackBehavior::Upkeep();
        // Runs on below zero on purpose: the loops in ContinuousUpdate and Fire add their delays
        // to what is left, so time lost in a long frame is made up for.
        m_stateTimer -= m_deltaTime;
        if (std::exchange(m_isCharmed, m_aiActor->CanTargetEnemies()) == m_isCharmed) return;
        for (const Held& held : m_bulletPositions)
            if (held.bullet) SetTouchesEnemies(*held.bullet, m_isCharmed);
    }

    BehaviorResult Update() override {
        if (BehaviorResult result = BasicAttackBehavior::Update(); result != BehaviorResult::Continue) return result;
        if (!IsReady() || !m_aiActor->HasLineOfSightToTarget()) return BehaviorResult::Continue;
        SetState(SpinShootState::Spawn);
        m_updateEveryFrame = true;
        return BehaviorResult::RunContinuous;
    }

    ContinuousBehaviorResult ContinuousUpdate() override {
        // Comes first in every state, so that the ring keeps turning and lost bullets are out of
        // their slots before one is chosen to be thrown.
        UseSkill();
        if (m_state == SpinShootState::Spawn) {
            // One frame may conjure several. With a SpawnDelay of 0.1 and the timer at -0.25, it
            // goes to -0.15, -0.05 and 0.05, which makes three bullets.
            while (m_stateTimer <= 0 && m_state == SpinShootState::Spawn) {
                UseSkill2();
                // Must stay above the change of state, because SetState gives the timer a new
                // value for Prefire that this delay would otherwise lengthen.
                m_stateTimer += SpawnDelay;
                if (std::ssize(m_bulletPositions) >= NumBullets) SetState(SpinShootState::Prefire);
            }
        } else if (m_state == SpinShootState::Prefire) {
            if (m_stateTimer <= 0) SetState(SpinShootState::Fire);
        } else if (m_state == SpinShootState::Fire && Fire()) {
            return ContinuousBehaviorResult::Finished;
        }
        return ContinuousBehaviorResult::Continue;
    }

    void EndContinuousUpdate() override {
        BasicAttackBehavior::EndContinuousUpdate();
        // Has to happen before the state becomes None, since that clears the list and the bullets
        // in it could no longer be reached.
        FreeRemainingProjectiles();
        SetState(SpinShootState::None);
        UseSkill9();
        m_aiAnimator->EndAnimationIf("attack");
        UpdateCooldowns();
        m_updateEveryFrame = false;
    }

    void OnActorPreDeath() override {
        BasicAttackBehavior::OnActorPreDeath();
        // The handler goes first, so no bullet can be caught after the ring has been released.
        m_aiActor->specRigidbody()->OnTriggerCollision.Remove<&WizardSpinShootBehavior::HandleTrigger>(this);
        FreeRemainingProjectiles();
    }

    // The steps of an attack that the other peer repeats by their names.

    void UseSkill() {
        TellPeer<&WizardSpinShootBehavior::UseSkill>();
        for (Held& held : m_bulletPositions) {
            // The angle grows without being wrapped: 180 degrees a second over 0.02 seconds adds
            // 3.6. UseSkill2 wraps it when it derives the next one.
            held.angle += m_aiActor->LocalDeltaTime() * static_cast<float>(BulletCircleSpeed);
            // The slot stays in the list with its angle when the bullet is gone, so a lost bullet
            // is not replaced and still counts toward NumBullets.
            if (!IsHeldBy(*m_aiActor, held.bullet)) held.bullet = nullptr;
            if (held.bullet) Carry(*held.bullet, GetBulletPosition(held.angle), Center());
        }
    }

    void UseSkill2() {
        TellPeer<&WizardSpinShootBehavior::UseSkill2>();
        float delta = 360 / static_cast<float>(NumBullets);
        Held held;
        // Each new slot lies one step behind the last, which has turned on in the meantime, so the
        // spacing holds at any speed. With 8 bullets the step is 45 degrees: after a slot now at
        // 30 comes one at 345.
        if (!m_bulletPositions.empty())
            held.angle = OrvikMathCollege::ClampAngle360(m_bulletPositions.back().angle - delta);
        const AIBulletBank::Entry* entry = m_aiActor->bulletBank()->GetBullet(OverrideBulletName);
        GameObject* object = entry && entry->BulletObject
                                 ? SpawnManager::SpawnProjectile(entry->BulletObject, GetBulletPosition(held.angle),
                                                                 Quaternion::Identity(), true)
                                 : nullptr;
        if (object) {
            held.bullet = object->GetComponent<Projectile>();
            if (entry->OverrideProjectile) held.bullet->baseData.SetAll(entry->ProjectileData);
            // Without the shooter IsHeldBy would not recognize the bullet, and the next UseSkill
            // would drop it.
            held.bullet->SetShooter(m_aiActor->specRigidbody());
            held.bullet->OwnerName = m_aiActor->GetActorName();
            Hold(*held.bullet);
            // The circle may reach into walls, which must not stop a bullet while it is carried.
            held.bullet->specRigidbody()->CollideWithTileMap = false;
            SetTouchesEnemies(*held.bullet, m_isCharmed);
        }
        // Also done when no bullet could be spawned. The empty slot keeps the spacing and lets the
        // count reach NumBullets, so that Spawn comes to an end.
        m_bulletPositions.push_back(held);
    }

    // Throws one of them.
    void UseSkill3() {
        TellPeer<&WizardSpinShootBehavior::UseSkill3>();
        // Points into m_bulletPositions, so nothing may be added to or removed from the list until
        // this method is done with it.
        Held* held = NearestToTarget();
        if (!held) return;
        LetGo(*held->bullet);
        if (const SpeculativeRigidbody* target = m_aiActor->TargetRigidbody()) ThrowAt(*held->bullet, *target);
        // Emptying the slot is what moves Fire's loop forward; otherwise the same bullet could be
        // picked again.
        held->bullet = nullptr;
    }

    void UseSkill6() {
        TellPeer<&WizardSpinShootBehavior::UseSkill6>();
        m_bulletPositions.clear();
    }

    void UseSkill7() {
        TellPeer<&WizardSpinShootBehavior::UseSkill7>();
        m_stateTimer = FirstSpawnDelay;
        if (!CastVfx.empty()) m_aiAnimator->PlayVfx(CastVfx);
        SetLights(true);
        SetImmobile(true);
        m_aiActor->ClearPath();
    }

    void UseSkill8() {
        TellPeer<&WizardSpinShootBehavior::UseSkill8>();
        m_aiAnimator->EndAnimationIf("cast");
        if (!CastVfx.empty()) m_aiAnimator->StopVfx(CastVfx);
        SetLights(false);
    }

    void UseSkill9() {
        TellPeer<&WizardSpinShootBehavior::UseSkill9>();
        SetImmobile(false);
    }

private:
    struct Held {
        Ref<Projectile> bullet;  // null once it is gone
        float angle = 0;
    };

    // What belongs to leaving a state runs before m_state changes, what belongs to entering one
    // runs after it. Spawn is therefore cleaned up by UseSkill8 whether it goes on to Prefire or
    // is broken off to None.
    void SetState(SpinShootState state) {
        if (m_state == SpinShootState::Spawn) UseSkill8();
        m_state = state;
        if (state == SpinShootState::None) UseSkill6();
        if (state == SpinShootState::Fire) m_stateTimer = FirstFireDelay;
        if (state == SpinShootState::Spawn) {
            m_aiAnimator->PlayUntilCancelled("cast", true);
            UseSkill7();
        }
        if (state == SpinShootState::Prefire) {
            m_aiAnimator->PlayUntilFinished("attack", true);
            // Read after the animation has been started, so that it is the clip now playing. A
            // PrefireDelay of 0.2 and a clip of 0.5 seconds give 0.7; without a clip the delay
            // stands alone.
            const spkSpriteAnimationClip* clip = m_aiActor->spriteAnimator()->currentClip;
            m_stateTimer = PrefireDelay + (PrefireUseAnimTime && clip ? clip->BaseClipLength() : 0);
        }
    }

    // Those whose turn it is. Whether none is left.
    bool Fire() {
        const auto& targeting = m_behaviorSpeculator->TargetBehaviors;
        // Looks for the target again before throwing, so that the bullets of one volley can follow
        // a change of target.
        if (!targeting.empty()) targeting[0]->Update();
        // The ring is checked before the timer, so an empty one ends the attack at once, without
        // waiting for the last FireDelay. With a delay of 0, the whole ring leaves in one frame
        // once the timer has run out.
        for (; NearestToTarget(); m_stateTimer += FireDelay) {
            if (m_stateTimer > 0) return false;
            UseSkill3();
        }
        return true;
    }

    Vector2 Center() const { return ShootPoint->Position(); }
    Vector2 GetBulletPosition(float angle) const {
        return Center() + OrvikMathCollege::DegreesToVector(angle, BulletCircleRadius);
    }

    // Measures from the point where the line to the target crosses the circle, not from the target
    // itself. Without a target it measures from the center. Empty slots are passed over, equal
    // distances keep the earlier slot, and null means that no bullet is left.
    Held* NearestToTarget() {
        Vector2 place = Center();
        if (const SpeculativeRigidbody* target = m_aiActor->TargetRigidbody())
            place += (target->UnitCenter() - place).Normalized() * BulletCircleRadius;
        Held* nearest = nullptr;
        float nearestDistance = std::numeric_limits<float>::max();
        for (Held& held : m_bulletPositions) {
            if (!held.bullet) continue;
            float distance = SqrDistance(held.bullet->specRigidbody()->UnitCenter(), place);
            if (distance >= nearestDistance) continue;
            nearest = &held;
            nearestDistance = distance;
        }
        return nearest;
    }

    void ThrowAt(Projectile& bullet, const SpeculativeRigidbody& target) const {
        Vector2 start = bullet.specRigidbody()->UnitCenter();
        Vector2 aim = target.GetUnitCenter(ColliderType::HitBox);
        // The lead is the target's way during the bullet's flight, scaled by LeadAmount. At a
        // distance of 10 and a speed of 20 the flight takes 0.5 seconds; a target moving at 4 with
        // a LeadAmount of 0.5 is led by 1 unit. A speed of zero would divide by zero.
        if (bullet.Speed > 0)
            aim += target.Velocity * (Vector2::Distance(start, aim) / bullet.Speed * Mathf::Clamp01(LeadAmount));
        bullet.SendInDirection(aim - start, true);
    }

    // They fly on as they turned.
    void FreeRemainingProjectiles() {
        for (Held& held : m_bulletPositions) {
            if (!held.bullet) continue;
            LetGo(*held.bullet);
            held.bullet->SendInDirection(Rotate(held.bullet->specRigidbody()->UnitCenter() - Center(), 90), true);
            held.bullet = nullptr;
        }
    }

    void HandleTrigger(SpeculativeRigidbody* first, SpeculativeRigidbody* second, CollisionData* collision) {
        bool isCasting = m_state == SpinShootState::Spawn || m_state == SpinShootState::Prefire;
        if (!isCasting ||
            (collision->MyPixelCollider != m_bulletCatcher && collision->OtherPixelCollider != m_bulletCatcher))
            return;
        // The pair may come in either order, so the bullet is looked for on the body that is not
        // the actor's.
        Projectile* bullet = (first == m_aiActor->specRigidbody() ? second : first)->projectile();
        if (!bullet || bullet->HasDiedInAir() || !bullet->CanBeCaught()) return;
        if (As<PlayerController>(bullet->Owner()) || (m_isCharmed && As<AIActor>(bullet->Owner())))
            Catch(*bullet, collision->Contact);
    }

    void Catch(Projectile& bullet, Vector2 contact) {
        constexpr Color kCaught{1, 0.1f, 0.1f, 1};
        SpeculativeRigidbody* body = bullet.specRigidbody();
        // The old owner must be read before SetOwner replaces it. Removing the exception lets the
        // bullet collide with whoever fired it.
        if (bullet.Owner()->specRigidbody())
            body->DeregisterSpecificCollisionException(bullet.Owner()->specRigidbody());
        bullet.SetShooter(m_aiActor->specRigidbody());
        bullet.SetOwner(m_aiActor);
        Hold(bullet);
        if (const AIBulletBank::Entry* entry = m_aiActor->bulletBank()->GetBullet()) {
            // The entry's own data wins if it overrides, or if its object has no Projectile to
            // take data from. Otherwise the data of that object's Projectile is used. UpdateSpeed
            // follows because the data has changed.
            const Projectile* usual = entry->BulletObject ? entry->BulletObject->GetComponent<Projectile>() : nullptr;
            bullet.baseData.SetAll(entry->OverrideProjectile || !usual ? entry->ProjectileData : usual->baseData);
        }
        bullet.UpdateSpeed();
        body->CollideWithTileMap = false;
        bullet.ResetDistance();
        bullet.collidesWithPlayer = true;
        SetTouchesEnemies(bullet, m_isCharmed);
        bullet.sprite()->SetColor(kCaught);
        bullet.MakeLookLikeEnemyBullet();
        bullet.RemovePlayerOnlyModifiers();
        // The next one that is conjured up goes on from the last.
        m_bulletPositions.insert(m_bulletPositions.end() - (m_bulletPositions.empty() ? 0 : 1),
                                 {&bullet, OrvikMathCollege::ClampAngle360(ToAngle(contact - Center()))});
    }

    void SetLights(bool value) const {
        for (Light* light : CastLights)
            if (light) light->SetEnabled(value);
    }
    void SetImmobile(bool value) const {
        if (m_aiActor->knockbackDoer()) m_aiActor->knockbackDoer()->SetImmobile(value, "WizardSpinShootBehavior");
    }

    SpinShootState m_state = SpinShootState::None;
    // Seconds left until the next step: a spawn, the end of Prefire or a throw, depending on
    // m_state.
    float m_stateTimer = 0;
    bool m_isCharmed = false;
    // Once a bullet has been conjured, the newest of that kind stays last, because UseSkill2 takes
    // its angle from the back. Slots are removed by UseSkill6 alone, all at once.
    std::vector<Held> m_bulletPositions;
    Ref<PixelCollider> m_bulletCatcher;
};
CLASS(WizardSpinShootBehavior, BasicAttackBehavior, OverrideBulletName, ShootPoint, NumBullets, BulletCircleSpeed,
      BulletCircleRadius, FirstSpawnDelay, SpawnDelay, PrefireUseAnimTime, PrefireDelay, FirstFireDelay, FireDelay,
      LeadAmount, CastVfx, CastLights);

// Turns a bar of bullets around itself for as long as it lives; lost ones grow back.
class PowderSkullSpinBulletsBehavior : public BehaviorBase {
public:
    std::string OverrideBulletName;
    Ref<GameObject> ShootPoint;
    int NumBullets = 0;  // on each side
    float BulletMinRadius = 0;
    float BulletMaxRadius = 0;
    int BulletCircleSpeed = 0;  // degrees a second
    bool BulletsIgnoreTiles = false;
    float RegenTimer = 0;

    void Upkeep() override {
        BehaviorBase::Upkeep();
        DecrementTimer(m_regenTimer);
    }

    BehaviorResult Update() override {
        if (BehaviorResult result = BehaviorBase::Update(); result != BehaviorResult::Continue) return result;
        // Fills an empty list: EndContinuousUpdate clears it, so a new start does not double the
        // bar.
        BuildBar();
        m_updateEveryFrame = true;
        return BehaviorResult::RunContinuousInClass;
    }

    ContinuousBehaviorResult ContinuousUpdate() override {
        bool isCharmed = m_aiActor->CanTargetEnemies() && !m_aiActor->CanTargetPlayers();
        // When the charm begins or ends, the whole bar is given up and has to grow back under the
        // new allegiance.
        if (std::exchange(m_cachedCharm, isCharmed) != isCharmed)
            for (const Ref<Projectile>& bullet : Bullets()) bullet->DieInAir(false, false);
        for (Held& held : m_projectiles)
            if (!IsHeldBy(*m_aiActor, held.bullet)) held.bullet = nullptr;
        for (Held& held : m_projectiles) {
            held.angle += m_deltaTime * static_cast<float>(BulletCircleSpeed);
            Vector2 place = PlaceOf(held);
            if (held.bullet) {
                Carry(*held.bullet, place, Center());
            } else if (m_regenTimer <= 0 && IsFree(place)) {
                Grow(held, 0);
                m_regenTimer = RegenTimer;
            }
            if (held.bullet && m_aiActor->CanTargetEnemies()) held.bullet->collidesWithEnemies = true;
        }
        return ContinuousBehaviorResult::Continue;
    }

    void EndContinuousUpdate() override {
        BehaviorBase::EndContinuousUpdate();
        DestroyProjectiles();
        m_updateEveryFrame = false;
    }
    void OnActorPreDeath() override {
        BehaviorBase::OnActorPreDeath();
        DestroyProjectiles();
    }

private:
    struct Held {
        Ref<Projectile> bullet;  // null until it has grown back
        float angle = 0;
        float distFromCenter = 0;
    };

    Vector2 Center() const { return ShootPoint->transform()->Position(); }
    Vector2 PlaceOf(const Held& held) const {
        return Center() + OrvikMathCollege::DegreesToVector(held.angle, held.distFromCenter);
    }
    static bool IsFree(Vector2 place) {
        const DungeonData& data = *GameManager::Instance()->Dungeon()->data;
        IntVector2 cell = ToIntVector2(place);
        // The bounds come first, so that isWall is not asked about a cell outside the dungeon.
        return data.CheckInBoundsAndValid(cell) && !data.isWall(cell.x, cell.y);
    }

    // Without those that would appear on the target.
    void BuildBar() {
        const SpeculativeRigidbody* target = m_aiActor->TargetRigidbody();
        float free = target ? Vector2::Distance(target->GetUnitCenter(ColliderType::HitBox),
                                                m_aiActor->specRigidbody()->GetUnitCenter(ColliderType::HitBox))
                            : std::numeric_limits<float>::max();
        for (int i = 0; i < NumBullets; ++i) {
            // Spreads the radii evenly from the smallest to the largest: 4 bullets from 1 to 4
            // stand at 1, 2, 3 and 4. A single one takes the smallest, as the division would be by
            // zero.
            float share = NumBullets > 1 ? static_cast<float>(i) / static_cast<float>(NumBullets - 1) : 0;
            float radius = Mathf::Lerp(BulletMinRadius, BulletMaxRadius, share);
            for (float angle : {0.f, 180.f}) {
                Held& held = m_projectiles.emplace_back(Held{nullptr, angle, radius});
                // Compares twice the radius with the distance to the target: at a distance of 5,
                // radii 1 and 2 appear at once, while 3 and 4 stay empty and are left to the
                // regrowth. The directions, up on the right and down on the left, fit a
                // counter-clockwise turn.
                if (2 * radius <= free) Grow(held, angle == 0 ? 90 : -90);
            }
        }
    }

    // Leaves the slot empty if the bank yields nothing, so a later update can try again. Neither
    // owner nor shooter is set here, so IsHeldBy depends on the bank for them.
    void Grow(Held& held, float direction) const {
        GameObject* object =
            m_aiActor->bulletBank()->CreateProjectileFromBank(PlaceOf(held), direction, OverrideBulletName);
        if (!object) return;
        held.bullet = object->GetComponent<Projectile>();
        Hold(*held.bullet);
        if (BulletsIgnoreTiles) held.bullet->specRigidbody()->CollideWithTileMap = false;
    }

    // Returns a copy, filtered by IsHeldBy, so that callers do not destroy an object which by now
    // serves someone else.
    std::vector<Ref<Projectile>> Bullets() const {
        std::vector<Ref<Projectile>> bullets;
        for (const Held& held : m_projectiles)
            if (IsHeldBy(*m_aiActor, held.bullet)) bullets.push_back(held.bullet);
        return bullets;
    }
    void DestroyProjectiles() {
        for (const Ref<Projectile>& bullet : Bullets()) bullet->DieInAir();
        m_projectiles.clear();
    }

    std::vector<Held> m_projectiles;
    bool m_cachedCharm = false;
    float m_regenTimer = 0;
};
CLASS(PowderSkullSpinBulletsBehavior, BehaviorBase, OverrideBulletName, ShootPoint, NumBullets, BulletMinRadius,
      BulletMaxRadius, BulletCircleSpeed, BulletsIgnoreTiles, RegenTimer);
