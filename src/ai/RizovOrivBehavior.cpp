/*
 * Watches projectiles and rolls the creature aside when one is about to strike. Two static events
 * keep a list of those that can collide with it; once a frame FindRoll goes through the near ones,
 * and a direction it finds makes Update start the roll. The animation's length then decides how
 * long the roll lasts, and EndContinuousUpdate gives back control and starts the cooldown. Upkeep
 * has to run before the other calls of a frame, since it permits a new search.
 */
#include "actors/AIActor.h"
#include "actors/AIAnimator.h"
#include "ai/JumpWay.h"
#include "ai/OverrideBehaviorBase.h"
#include "combat/shots/Projectile.h"
#include "core/OrvikUtility.h"
#include "core/Vector2Extensions.h"
#include "physics/CollisionData.h"
#include "physics/PhysicsEngine.h"
#include "physics/SpeculativeRigidbody.h"
#include "run/StaticReferenceManager.h"

// Rolls out of the way of projectiles that are about to hit.
class RizovOrivBehavior : public OverrideBehaviorBase {
public:
    float Cooldown = 1;
    float timeToHitThreshold = 0.25f;  // how late it notices them
    float dodgeChance = 0.5f;
    std::string dodgeAnim = "rizovoriv";
    float rollDistance = 3;

    void Start() override {
        m_updateEveryFrame = true;
        m_ignoreGlobalCooldown = true;
        // Each Add is matched by a Remove in Destroy. Without that, the static events would go on
        // calling a behavior that no longer exists.
        StaticReferenceManager::ProjectileAdded.Add<&RizovOrivBehavior::HandleProjectileAdded>(this);
        StaticReferenceManager::ProjectileRemoved.Add<&RizovOrivBehavior::HandleProjectileRemoved>(this);
    }

    void Destroy() override {
        StaticReferenceManager::ProjectileAdded.Remove<&RizovOrivBehavior::HandleProjectileAdded>(this);
        StaticReferenceManager::ProjectileRemoved.Remove<&RizovOrivBehavior::HandleProjectileRemoved>(this);
    }

    void Upkeep() override {
        DecrementTimer(m_cooldownTimer);
        m_hasLooked = false;
    }

    // Update asks FindRoll again in the same frame and gets the stored answer, so the dice are not
    // thrown twice.
    bool OverrideOtherBehaviors() override { return m_cooldownTimer <= 0 && FindRoll(); }

    BehaviorResult Update() override {
        if (m_cooldownTimer > 0 || !FindRoll()) return BehaviorResult::Continue;
        m_aiAnimator->LockFacingDirection = true;
        m_aiAnimator->SetFacingDirection(ToAngle(*m_rollDirection));
        m_aiAnimator->PlayUntilFinished(dodgeAnim);
        m_aiActor->BehaviorOverridesVelocity = true;
        // The speed that covers rollDistance in exactly one run of the clip: 3 units in a clip of
        // 0.5 seconds make 6 units a second.
        m_aiActor->BehaviorVelocity = *m_rollDirection * (rollDistance / m_aiAnimator->CurrentClipLength());
        return BehaviorResult::RunContinuous;
    }

    ContinuousBehaviorResult ContinuousUpdate() override {
        return m_aiAnimator->IsPlaying(dodgeAnim) ? ContinuousBehaviorResult::Continue
                                                  : ContinuousBehaviorResult::Finished;
    }

    void EndContinuousUpdate() override {
        m_aiActor->BehaviorOverridesVelocity = false;
        m_aiAnimator->LockFacingDirection = false;
        // The wait counts from the end of the roll, not from its start.
        m_cooldownTimer = Cooldown;
    }

private:
    void HandleProjectileAdded(Projectile* projectile) {
        const SpeculativeRigidbody* body = projectile ? projectile->specRigidbody() : nullptr;
        if (body && body->CanCollideWith(m_aiActor->specRigidbody())) m_consideredProjectiles.emplace_back(projectile);
    }

    void HandleProjectileRemoved(Projectile* projectile) {
        std::erase_if(m_consideredProjectiles, [=](const Ref<Projectile>& other) { return other == projectile; });
    }

    // Once a frame. It thinks once about each projectile, when that is near.
    bool FindRoll() {
        // exchange sets the flag and returns its old value, so only the first call after Upkeep
        // searches; later ones repeat its result.
        if (std::exchange(m_hasLooked, true)) return m_rollDirection.has_value();
        m_rollDirection.reset();
        Vector2 center = m_aiActor->specRigidbody()->GetUnitCenter(ColliderType::HitBox);
        // The index moves on only past projectiles that are kept. After an erase the next one has
        // slid into the same place.
        for (size_t i = 0; i < m_consideredProjectiles.size() && !m_rollDirection;) {
            Projectile* projectile = m_consideredProjectiles[i];
            // Near means within timeToHitThreshold of flight: at speed 20 and 0.25 seconds, 5
            // units. Those farther off stay listed for a later frame.
            if (projectile && Vector2::Distance(projectile->specRigidbody()->UnitCenter(), center) >
                                  timeToHitThreshold * projectile->Speed) {
                ++i;
                continue;
            }
            // The order matters: the dice are thrown only for a real threat. Vanished projectiles,
            // misses, failed throws and threats with no free way out all leave the direction
            // empty, and so get erased below.
            if (projectile && WillHit(*projectile) && Random::Value() <= dodgeChance) ChooseDirection();
            if (!m_rollDirection) m_consideredProjectiles.erase(m_consideredProjectiles.begin() + static_cast<int>(i));
        }
        return m_rollDirection.has_value();
    }

    bool WillHit(const Projectile& projectile) const {
        constexpr float kMargin = 1.1f, kBeyond = 3;  // what begins to circle is fast for a frame
        SpeculativeRigidbody* body = projectile.specRigidbody();
        const SpeculativeRigidbody* own = m_aiActor->specRigidbody();
        const float distance = Vector2::Distance(body->UnitCenter(), own->UnitCenter()) + kBeyond;
        // With the margin it looks 0.275 seconds ahead, but at most 3 units beyond the creature.
        // At speed 100 and 4 units away, 27.5 units are cut to 7.
        const Vector2 way = Vector2::ClampMagnitude(body->Velocity * timeToHitThreshold * kMargin, distance);
        std::unique_ptr<CollisionData> hit;
        PhysicsEngine::Instance()->RigidbodyCast(body, PhysicsEngine::UnitToPixel(way), hit);
        // A projectile whose cast meets something else first is no threat.
        bool isHit = hit && hit->OtherRigidbody == own;
        // The result has to be read before this, as the hit goes back to the pool.
        CollisionData::Pool.Free(hit);
        return isHit;
    }

    void ChooseDirection() {
        std::vector<Vector2> directions;
        JumpWay way{.origin = m_aiActor->specRigidbody()->UnitCenter(), .distance = rollDistance};
        for (IntVector2 direction : IntVector2::CardinalsAndOrdinals()) {
            // Normalized, so that a diagonal roll is no longer than a straight one.
            way.direction = direction.ToVector2().Normalized();
            if (way.IsFree(*m_aiActor)) directions.push_back(way.direction);
        }
        // With no free direction the optional stays empty and no roll starts.
        if (!directions.empty()) m_rollDirection = OrvikUtility::RandomElement(directions);
    }

    float m_cooldownTimer = 0;
    std::vector<Ref<Projectile>> m_consideredProjectiles;
    bool m_hasLooked = false;
    std::optional<Vector2> m_rollDirection;
};
CLASS(RizovOrivBehavior, OverrideBehaviorBase, Cooldown, timeToHitThreshold, dodgeChance, dodgeAnim, rollDistance);
