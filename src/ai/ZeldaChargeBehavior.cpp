/*
 * Finds a player in one of four directions, winds up, rushes that way and recovers from what it
 * hit. Update gets the direction as a side effect of ShouldChargePlayer, ContinuousUpdate goes
 * from Priming to Charging when the first clip ends, and HandleCollision ends the rush by going to
 * Bouncing. SetState calls EndCharging whenever it leaves Charging, so the trail, the colliders
 * and the rush are wound down however it ends. What was hit is kept in fields that the recovery
 * reads.
 */
#include "actors/AIActor.h"
#include "actors/AIAnimator.h"
#include "actors/AIBulletBank.h"
#include "actors/HealthHaver.h"
#include "actors/KnockbackDoer.h"
#include "ai/RushBehavior.h"
#include "bulletscript/BulletScriptSource.h"
#include "core/OrvikMathCollege.h"
#include "core/Vector2Extensions.h"
#include "dungeon/cells/PitEdge.h"
#include "engine/audio/Audio.h"
#include "engine/math/Mathf.h"
#include "physics/CollisionData.h"
#include "physics/PhysicsEngine.h"
#include "physics/PixelCollider.h"
#include "physics/SpeculativeRigidbody.h"
#include "player/PlayerController.h"
#include "render/spkSpriteAnimationClip.h"
#include "render/spkSpriteAnimator.h"
#include "run/GameManager.h"
#include "run/WhoPlays.h"

// Charging leads to Bouncing on a hit, or straight to Idle when the attack ends without one.
ENUM(ZeldaChargeBehaviorFireState, Idle = 0, Priming = 1, Charging = 2, Bouncing = 3);

// Rushes to the left, right, up or down when a player stands there, until something stops it.
class ZeldaChargeBehavior : public RushBehavior {
public:
    using FireState = ZeldaChargeBehaviorFireState;

    std::string primeAnim;
    // Otherwise the rush lasts until a collision or an interruption.
    bool endWhenChargeAnimFinishes = false;
    bool switchCollidersOnCharge = false;  // hits as a projectile does
    std::string hitPlayerAnim;             // else hitAnim
    float leadAmount = 0;                  // how much of a player's way while it winds up counts, from 0 to 1
    // Measured from the edge of the body, not from its centre.
    float chargeRange = 15;
    bool delayWallRecoil = false;  // until it has recovered
    float wallRecoilForce = 10;
    bool stopAtPits = true;
    // Names of the animator's effects; "{0}" stands for the direction.
    std::string trailVfxString;
    std::string hitWallVfxString;
    Ref<GameObject> shootPoint;
    BulletScriptSelector impactBulletScript;  // when it runs into a wall

    void Start() override {
        RushBehavior::Start();
        SpeculativeRigidbody* body = m_aiActor->specRigidbody();
        body->OnCollision.Add<&ZeldaChargeBehavior::HandleCollision>(this);
        if (switchCollidersOnCharge) m_colliders.Find(*body);
        if (stopAtPits) body->MovementRestrictor.Add<&ZeldaChargeBehavior::PitMovementRestrictor>(this);
        // Without a primeAnim the time stays 0, and leadAmount then has no effect.
        if (!primeAnim.empty()) m_primeAnimTime = m_aiAnimator->GetDirectionalAnimationLength(primeAnim);
        // Tells other chargers not to run through this one as through an ordinary enemy;
        // PassesEnemy asks for it.
        m_aiActor->SetOverrideHitEnemies(true);
    }

    BehaviorResult Update() override {
        if (BehaviorResult result = RushBehavior::Update(); result != BehaviorResult::Continue) return result;
        if (!IsReady()) return BehaviorResult::Continue;
        for (const PlayerController* player : GameManager::Instance()->AllPlayers()) {
            // ShouldChargePlayer overwrites m_chargeDir, so it comes last. The first player who
            // passes is taken, even if another is nearer.
            if (!player || player->healthHaver()->IsDead() || player->IsFalling() || !ShouldChargePlayer(*player))
                continue;
            SetState(FireState::Priming);
            m_updateEveryFrame = true;
            return BehaviorResult::RunContinuous;
        }
        return BehaviorResult::Continue;
    }

    ContinuousBehaviorResult ContinuousUpdate() override {
        using enum ContinuousBehaviorResult;
        switch (m_state) {
            case FireState::Idle: return Continue;
            case FireState::Priming:
                if (m_aiAnimator->IsPlaying(primeAnim)) return Continue;
                // A target lost during the windup ends the attack without a rush.
                if (!m_aiActor->TargetRigidbody()) return Finished;
                SetState(FireState::Charging);
                return Continue;
            case FireState::Charging:
                return endWhenChargeAnimFinishes && !m_aiAnimator->IsPlaying(chargeAnim) ? Finished : Continue;
            case FireState::Bouncing: break;
        }
        if (m_aiAnimator->IsPlaying(hitAnim) || m_aiAnimator->IsPlaying(hitPlayerAnim)) return Continue;
        // With delayWallRecoil the push comes here, after the hit animation. Otherwise no normal
        // is stored and nobody is pushed.
        UseSkill6();
        return Finished;
    }

    void EndContinuousUpdate() override {
        RushBehavior::EndContinuousUpdate();
        m_updateEveryFrame = false;
        // If it was still rushing, this winds the rush down but plays no hit animation and fires
        // no impact pattern, as those belong to Bouncing.
        SetState(FireState::Idle);
        UpdateCooldowns();
    }

    void Destroy() override {
        RushBehavior::Destroy();
        if (stopAtPits && m_aiActor && m_aiActor->specRigidbody())
            m_aiActor->specRigidbody()->MovementRestrictor.Remove<&ZeldaChargeBehavior::PitMovementRestrictor>(this);
    }

    // The steps of an attack that the other peer repeats by their names.

    void Charging() {
        if (!m_aiActor) return;
        TellPeer<&ZeldaChargeBehavior::Charging>();
        // SetState has set this already, but the other peer calls this step by its name, without
        // SetState.
        m_state = FireState::Charging;
        if (const PlayerController* player = LeadingPlayer())
            Audio::Post("Play_ENM_cube_dash_01", player->gameObject());
        m_aiActor->ClearPath();
        m_aiActor->BehaviorOverridesVelocity = true;
        // Without a direction the velocity stays as it was, and facing, rush and trail follow from
        // that.
        if (m_chargeDir) m_aiActor->BehaviorVelocity = *m_chargeDir * chargeSpeed;
        Vector2 direction = m_aiActor->BehaviorVelocity.Normalized();
        m_aiAnimator->LockFacingDirection = true;
        m_aiAnimator->SetFacingDirection(ToAngle(direction));
        if (switchCollidersOnCharge) m_colliders.Switch(true);
        BeginRush(ToAngle(direction));
        if (!trailVfxString.empty()) {
            // Kept so that EndCharging stops the effect under the very name it was started with.
            m_cachedTrailString = NameFor(trailVfxString, direction);
            m_aiAnimator->PlayVfx(m_cachedTrailString, {}, direction);
        }
    }

    void EndCharging() {
        TellPeer<&ZeldaChargeBehavior::EndCharging>();
        m_state = FireState::Bouncing;
        EndRush();
        if (!m_cachedTrailString.empty()) m_aiAnimator->StopVfx(std::exchange(m_cachedTrailString, {}));
        if (!switchCollidersOnCharge) return;
        m_colliders.Switch(false);
        // Comes after the switch, since with its usual colliders back the body may overlap others
        // that it passed during the rush.
        PhysicsEngine::Instance()->RegisterOverlappingGhostCollisionExceptions(m_aiActor->specRigidbody());
    }

    void UseSkill() {
        TellPeer<&ZeldaChargeBehavior::UseSkill>();
        BulletScriptSource::Run(shootPoint, m_aiActor->bulletBank(), impactBulletScript);
    }

    void UseSkill6() {
        TellPeer<&ZeldaChargeBehavior::UseSkill6>();
        if (m_storedCollisionNormal) Recoil(*m_storedCollisionNormal);
        m_storedCollisionNormal.reset();
    }

private:
    static std::string NameFor(const std::string& format, Vector2 direction) {
        // The x axis is tried first, and what passes no test becomes "down": (1, 0) gives "right",
        // but a diagonal such as (0.7, 0.7) or a zero vector gives "down". With "right",
        // "trail_{0}" turns into "trail_right".
        constexpr float kAlong = 0.75f;
        const char* word = direction.x > kAlong    ? "right"
                           : direction.x < -kAlong ? "left"
                           : direction.y > kAlong  ? "up"
                                                   : "down";
        return Format(fmt::runtime(format), word);
    }

    void SetState(FireState state) {
        if (m_state == state) return;
        // Has to come before the assignment, because EndCharging itself sets m_state to Bouncing
        // and would overwrite an Idle.
        if (m_state == FireState::Charging) EndCharging();
        m_state = state;
        switch (state) {
            case FireState::Idle:
                m_aiActor->BehaviorOverridesVelocity = false;
                m_aiAnimator->LockFacingDirection = false;
                break;
            case FireState::Priming:
                m_aiAnimator->PlayUntilFinished(primeAnim, true);
                m_aiActor->ClearPath();
                // The override with a zero velocity holds it still during the windup.
                m_aiActor->BehaviorOverridesVelocity = true;
                m_aiActor->BehaviorVelocity = {};
                break;
            case FireState::Charging: Charging(); break;
            case FireState::Bouncing:
                Recover();
                if (m_hitWall && !impactBulletScript.IsNull()) UseSkill();
                break;
        }
    }

    void Recover() const {
        constexpr float kLoop = 1;
        if (!m_hitPlayer || hitPlayerAnim.empty()) {
            m_aiAnimator->PlayUntilFinished(hitAnim);
            return;
        }
        m_aiAnimator->PlayUntilFinished(hitPlayerAnim);
        const spkSpriteAnimationClip* clip = m_aiActor->spriteAnimator()->currentClip;
        // A looping clip wouldn't stop by itself, and ContinuousUpdate waits for it to stop, so it
        // is played again for a fixed duration.
        if (clip && clip->wrapMode == spkSpriteAnimationClipWrapMode::Loop)
            m_aiAnimator->PlayForDuration(hitPlayerAnim, kLoop);
    }

    // Whether it is beside the body, and on which side.
    bool ShouldChargePlayer(const PlayerController& player) {
        // Looks ahead to where the player will be after the windup: velocity (4, 0), a windup of
        // 0.5 and a leadAmount of 0.5 move the point by (1, 0). A leadAmount above 1 counts as 1.
        Vector2 point = player.specRigidbody()->GetUnitCenter(ColliderType::HitBox) +
                        player.specRigidbody()->Velocity * (m_primeAnimTime * Mathf::Clamp01(leadAmount));
        const SpeculativeRigidbody* body = m_aiActor->specRigidbody();
        // Cleared first, so that a player on no side leaves no direction from an earlier check.
        m_chargeDir.reset();
        // The order settles ties: a point inside the body's own box lies in all four areas and
        // gives left.
        for (Vector2 side : {Vector2(-1, 0), Vector2(1, 0), Vector2(0, -1), Vector2(0, 1)}) {
            // Stretches the body's box to one side. For left and a range of 15, low is (-15, 0)
            // and high is zero, so a body from (0, 0) to (2, 2) covers (-15, 0) to (2, 2).
            Vector2 low = Vector2::Min(side, {}) * chargeRange, high = Vector2::Max(side, {}) * chargeRange;
            if (!IsWithin(point, body->UnitBottomLeft() + low, body->UnitTopRight() + high)) continue;
            m_chargeDir = side;
            return true;
        }
        return false;
    }

    void PitMovementRestrictor(SpeculativeRigidbody* body, IntVector2 previousPixelOffset, IntVector2 pixelOffset,
                               bool& validLocation) {
        const PixelCollider* collider = body->PrimaryPixelCollider();
        // Can turn a valid location down, but never allows one that was refused before.
        if (validLocation && collider && PitEdge::IsCrossedBy(*collider, previousPixelOffset, pixelOffset))
            validLocation = false;
    }

    // --- What it runs into ---

    void HandleCollision(CollisionData* collision) {
        // The side that repeats the host decides nothing here; it gets the outcome through the
        // steps it is told. Hits outside the rush don't count.
        if (m_state != FireState::Charging || RepeatsHost()) return;
        SpeculativeRigidbody* other = collision->OtherRigidbody;
        if (other && other->projectile()) return;
        if (other && other->aiActor() && PassesEnemy(*other, collision->Normal)) return;
        // Both flags must be set before SetState, which picks the hit animation by the first and
        // fires the impact pattern by the second. No other body means a wall.
        m_hitPlayer = other && other->GetComponent<PlayerController>();
        m_hitWall = !other;
        SetState(FireState::Bouncing);
        Vector2 normal = collision->Normal;
        m_storedCollisionNormal.reset();
        // A body with a knockbackDoer of its own causes no recoil; walls and other bodies do.
        if (!other || !other->knockbackDoer()) {
            if (!delayWallRecoil) {
                Recoil(normal);
            } else if (normal != Vector2() || m_chargeDir) {
                // A zero normal gives no direction, so the push goes against the rush: (1, 0)
                // becomes (-1, 0).
                if (normal == Vector2()) normal = -*m_chargeDir;
                m_storedCollisionNormal = normal;
            }
        }
        // The normal points away from the wall and is turned round: running right into a wall with
        // normal (-1, 0) gives "right".
        if (m_hitWall && !hitWallVfxString.empty()) m_aiAnimator->PlayVfx(NameFor(hitWallVfxString, -normal));
    }

    // Runs through ordinary enemies, and doesn't stop for others of its kind that go out of its way.
    bool PassesEnemy(SpeculativeRigidbody& other, Vector2 normal) const {
        constexpr float kTogether = 0.1f, kAway = 91, kSameWay = 45, kFaster = 1.25f;
        SpeculativeRigidbody* body = m_aiActor->specRigidbody();
        // Each body is told to ignore the other for a short while, so that the contact doesn't
        // stop either of them during the passage.
        if (!other.aiActor()->OverrideHitEnemies()) {
            body->RegisterTemporaryCollisionException(&other, kTogether);
            other.RegisterTemporaryCollisionException(body, kTogether);
            return true;
        }
        float heading = ToAngle(body->Velocity);
        // Running at 0 degrees, a head-on hit has a normal of 180 and goes on to the next test,
        // while a graze with a normal of 90 is passed. The extra degree keeps an exact right angle
        // on the passing side.
        if (OrvikMathCollege::AbsAngleBetween(heading, ToAngle(normal)) <= kAway) return true;
        // Behind another that runs the same way it doesn't stop unless it is clearly faster: speed
        // 10 against 9 passes, as 9 * 1.25 is 11.25, but against 7 the limit is 8.75 and it stops.
        return body->Velocity.Magnitude() < other.Velocity.Magnitude() * kFaster &&
               OrvikMathCollege::AbsAngleBetween(heading, ToAngle(other.Velocity)) < kSameWay;
    }

    void Recoil(Vector2 normal) const {
        if (m_aiActor->knockbackDoer()) m_aiActor->knockbackDoer()->ApplyKnockback(normal, wallRecoilForce);
    }

    FireState m_state = FireState::Idle;
    float m_primeAnimTime = 0;
    std::optional<Vector2> m_chargeDir;
    // Filled just when delayWallRecoil is set, and used up by UseSkill6.
    std::optional<Vector2> m_storedCollisionNormal;
    bool m_hitPlayer = false;
    bool m_hitWall = false;
    ChargeColliders m_colliders;
    // Empty while no trail is running.
    std::string m_cachedTrailString;
};
CLASS(ZeldaChargeBehavior, RushBehavior, primeAnim, endWhenChargeAnimFinishes, switchCollidersOnCharge, hitPlayerAnim,
      leadAmount, chargeRange, delayWallRecoil, wallRecoilForce, stopAtPits, trailVfxString, hitWallVfxString,
      shootPoint, impactBulletScript);
