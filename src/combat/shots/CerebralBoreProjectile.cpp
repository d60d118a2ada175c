/*
 * Guides a drill along a curve to an enemy's head, holds it there for a time and then deals damage
 * with an explosion. AcquireTarget claims an enemy through a flag on it, so that other drills
 * choose somebody else, and sets the start of the curve. While tracking, FollowCurve moves a share
 * from 0 to 1 along a Bezier curve whose end follows the head. At 1 BeginBoring changes the state,
 * and HandleBoring then keeps the drill on the head until Finish. The state doesn't go back from
 * boring to tracking.
 */
#include "actors/AIActor.h"
#include "actors/HealthHaver.h"
#include "actors/TargetOfAllies.h"
#include "ai/BehaviorSpeculator.h"
#include "combat/shots/ExplosionData.h"
#include "combat/shots/Projectile.h"
#include "core/OrvikMathCollege.h"
#include "core/OrvikTime.h"
#include "core/OrvikUtility.h"
#include "core/Vector3Extensions.h"
#include "dungeon/Dungeon.h"
#include "dungeon/rooms/RoomHandler.h"
#include "engine/audio/Audio.h"
#include "engine/gfx/ParticleSystem.h"
#include "engine/math/Mathf.h"
#include "guikit/qvNumberExtensions.h"
#include "physics/PhysicsEngine.h"
#include "physics/PixelCollider.h"
#include "physics/SpeculativeRigidbody.h"
#include "player/PlayerController.h"
#include "render/OrvikUtility_Sprites.h"
#include "render/spkBaseSprite.h"
#include "run/GameManager.h"
#include "world/explosions/Exploder.h"

namespace {
enum class BoreMotionType { TRACKING = 0, BORING = 1 };

// A drill that comes down on the head of one enemy, each on another one, and goes in.
class CerebralBoreProjectile : public Projectile {
public:
    Ref<ExplosionData> explosionData = New<ExplosionData>();
    float boreTime = 2;
    AnimationCurve boreCurve;  // height above the head over the time, 0 to 1
    Ref<ParticleSystem> SparksSystem;

    void WhenStarted() override {
        Projectile::WhenStarted();
        specRigidbody()->OnPreRigidbodyCollision.Add<&CerebralBoreProjectile::ProcessPreCollision>(this);
        AcquireTarget();
    }
    void WhenDestroyed() override {
        Projectile::WhenDestroyed();
        Audio::Post("Stop_WPN_cerebralbore_loop_01", gameObject());
        // Gives the claim back if the drill goes before it has reached the head; otherwise no
        // other drill would choose this enemy.
        if (m_targetEnemy) m_targetEnemy->UniquePlayerTargetFlag = false;
    }

protected:
    void Move() override {
        // When the target has gone, a new one is sought and the curve starts again from the
        // present position.
        if (!m_targetEnemy) AcquireTarget();
        if (m_currentMotionType == BoreMotionType::BORING)
            HandleBoring();
        else
            HandleTracking();
    }

    void HandleDestruction(CollisionData* lcr, bool allowActorSpawns, bool allowProjectileSpawns) override {
        // The flag allows one explosion. Finish sets it before DieInAir, so its own blast isn't
        // repeated here. Nothing explodes while a level is loading.
        if (!std::exchange(m_hasExploded, true) && !GameManager::Instance()->IsLoadingLevel()) Explode();
        Projectile::HandleDestruction(lcr, allowActorSpawns, allowProjectileSpawns);
    }

private:
    // --- Whom it wants ---

    void AcquireTarget() {
        constexpr float kAhead = 3;
        m_startPosition = transform()->Position();
        m_currentBezierPoint = 0;
        // Only the direction of this point matters, because FollowCurve normalizes the way to it.
        m_initialAimPoint = m_startPosition + Vector2(transform()->Right()) * kAhead;
        const auto* player = As<PlayerController>(Owner());
        const RoomHandler* room = player ? player->CurrentRoom() : Owner() ? Owner()->GetAbsoluteParentRoom() : nullptr;
        if (!room) return;
        // A player's drill takes the enemy nearest to the aim point, another owner's the one
        // nearest to the drill. Enemies already claimed are left out.
        m_targetEnemy = OrvikUtility::GetClosestToPosition(
            room->ActiveEnemies(), player ? Vector2(player->unadjustedAimPoint) : m_startPosition,
            [](const AIActor* enemy) { return !enemy->UniquePlayerTargetFlag && IsTargetOfAllies(*enemy); });
        if (m_targetEnemy) m_targetEnemy->UniquePlayerTargetFlag = true;
    }

    // On its way it goes through everybody, and hurts each of them once.
    void ProcessPreCollision(SpeculativeRigidbody*, PixelCollider*, SpeculativeRigidbody* otherRigidbody,
                             PixelCollider* otherPixelCollider) {
        // Somebody else has already called this collision off, so no damage is dealt either.
        if (PhysicsEngine::SkipCollision) return;
        bool isBoring = m_currentMotionType == BoreMotionType::BORING;
        const AIActor* enemy = otherRigidbody->aiActor();
        // In flight, bodies that aren't enemies collide as usual.
        if (!isBoring && !enemy) return;
        // The target is spared here, as Finish deals its damage. Remember comes last, so only
        // bodies that really get hurt are noted.
        if (!isBoring && enemy != m_targetEnemy && Remember(otherRigidbody)) {
            bool killedTarget = false;
            HandleDamage(otherRigidbody, otherPixelCollider, killedTarget, nullptr);
        }
        // Reached for enemies in flight and for every body while boring, so none of them stops the
        // drill.
        PhysicsEngine::SkipCollision = true;
    }
    // True only the first time a body is seen; the overlap can be reported again while the drill
    // passes through.
    bool Remember(SpeculativeRigidbody* body) {
        if (std::ranges::find(m_rigidbodiesDamagedInFlight, Ref(body)) != m_rigidbodiesDamagedInFlight.end())
            return false;
        m_rigidbodiesDamagedInFlight.emplace_back(body);
        return true;
    }

    // --- Its flight ---

    void HandleTracking() {
        constexpr float kStep = 3;
        float speed = baseData.speed;
        // Without a target or a way to go, the drill keeps its heading and its normal speed.
        if (Vector2 way = m_targetEnemy ? FollowCurve() : Vector2(); way != Vector2()) {
            // Keeps one frame from carrying it past the point: 0.1 units away with a frame of 0.02
            // s allows at most 5. A paused frame would divide by zero.
            if (OrvikTime::DeltaTime() > 0) speed = std::min(speed, way.Magnitude() / OrvikTime::DeltaTime());
            // The heading moves in steps of 3 degrees and the flight follows it. The small error
            // doesn't build up, as the way is measured from the real position each frame.
            transform()->SetEulerAngles({0, 0, Quantize(ToAngle(way), kStep)});
        }
        LastVelocity = specRigidbody()->Velocity = Vector2(transform()->Right()) * speed;
    }

    // Gives the way to a point a little ahead on it.
    Vector2 FollowCurve() {
        constexpr float kInterval = 0.1f, kSwing = 5;
        constexpr int kPieces = 20;
        float dt = OrvikTime::DeltaTime();
        m_bezierUpdateTimer -= dt;
        // The timer starts at zero, so the first call reads the head's position before the curve
        // uses it. After that it is read about ten times a second.
        if (m_bezierUpdateTimer <= 0) {
            m_bezierUpdateTimer = kInterval;
            m_targetTrackingPoint = m_targetEnemy->sprite()->WorldTopCenter();
        }
        // The first control point lies 5 units ahead in the starting direction, so the drill
        // leaves the way it was pointing and then bends.
        Vector2 first = m_startPosition + (m_initialAimPoint - m_startPosition).Normalized() * kSwing;
        Vector2 second = ApproachPoint(), end = m_targetTrackingPoint;
        float length = OrvikMathCollege::EstimateBezierPathLength(m_startPosition, first, second, end, kPieces);
        // The share of the curve covered in this frame: 0.02 s at speed 20 on a length of 10 gives
        // 0.04. A curve without length is finished at once.
        float step = length > 0 ? dt * baseData.speed / length : 1;
        // Aims one step beyond the share that is stored next, so there is still a way to go when
        // the drill is exactly on the curve.
        float ahead = m_currentBezierPoint + 2 * step;
        m_currentBezierPoint += step;
        // The state changes now, but this frame is still flown as tracking; HandleBoring takes
        // over at the next Move.
        if (m_currentBezierPoint >= 1) BeginBoring();
        return OrvikMathCollege::CalculateBezierPoint(ahead, m_startPosition, first, second, end) -
               Vector2(transform()->Position());
    }

    // It comes from above, or from below where a wall is in the way.
    Vector2 ApproachPoint() const {
        constexpr Vector2 kAbove(0, 4), kBelow(0, -1);
        IntVector2 cell = ToIntVector2(m_targetTrackingPoint + kAbove);
        const DungeonData* cells = GameManager::Instance()->Dungeon()->data;
        auto isBlocked = [&](IntVector2 place) {
            const CellData* found = cells->GetCellSafe(place);
            // A place without a cell counts as a wall.
            return !found || found->type == CellType::WALL;
        };
        // For a head at (10, 7) the cell is (10, 11), and (10, 10) and (10, 9) are tested. If
        // either is blocked, the control point is (10, 6) instead of (10, 11).
        bool isWallAbove = isBlocked(cell - IntVector2(0, 1)) || isBlocked(cell - IntVector2(0, 2));
        return m_targetTrackingPoint + (isWallAbove ? kBelow : kAbove);
    }

    // --- Its work ---

    void BeginBoring() {
        // From here on the drill has to follow the head wherever it is, and a wall must not hold
        // it back.
        specRigidbody()->CollideWithTileMap = false;
        if (SparksSystem) SparksSystem->gameObject()->SetActive(true);
        m_currentMotionType = BoreMotionType::BORING;
    }

    void HandleBoring() {
        constexpr float kDown = -90;
        // The claim ends once boring has begun, so other drills may choose this enemy again.
        if (m_targetEnemy) m_targetEnemy->UniquePlayerTargetFlag = false;
        m_elapsedBore += OrvikTime::DeltaTime();
        bool isAlive = m_targetEnemy && m_targetEnemy->healthHaver()->IsAlive();
        // The test of isAlive comes before the body is used, as it also covers a target that has
        // gone. A living target that no longer collides ends the boring early, still with damage.
        if (m_elapsedBore >= boreTime || !isAlive || !m_targetEnemy->specRigidbody()->CollideWithOthers)
            return Finish(isAlive);
        HoldTarget();
        Vector2 head = m_targetEnemy->specRigidbody()->HitboxPixelCollider()->UnitTopCenter();
        // Half a second into a boreTime of 2 reads the curve at 0.25.
        Vector2 place = head + Vector2(0, boreCurve.Evaluate(Mathf::Clamp01(m_elapsedBore / boreTime)));
        // The velocity is chosen to reach the place within one frame, so the drill stays on a
        // moving head; a paused frame keeps the old one.
        if (OrvikTime::DeltaTime() > 0)
            LastVelocity = specRigidbody()->Velocity =
                (place - Vector2(transform()->Position())) / OrvikTime::DeltaTime();
        transform()->SetEulerAngles({0, 0, kDown});
    }

    void HoldTarget() const {
        BehaviorSpeculator* mind = m_targetEnemy->behaviorSpeculator();
        // Bosses are neither stopped nor stunned.
        if (m_targetEnemy->healthHaver()->IsBoss()) return;
        m_targetEnemy->ClearPath();
        if (!mind) return;
        if (mind->IsInterruptable()) mind->Interrupt();
        // Renewed each frame, so the stun lasts as long as the boring and a little beyond it.
        mind->Stun(1);
    }

    void Finish(bool isTargetAlive) {
        if (isTargetAlive) {
            // m_targetEnemy may only be used inside this branch, as it can be gone when the target
            // isn't alive.
            m_targetEnemy->healthHaver()->ApplyDamage(ModifiedDamage(), {0, -1}, DamageSource::Of(*this));
            Explode();
            m_hasExploded = true;
        }
        DieInAir();
    }

    // The blast is centred on the drill's own body, so it doesn't depend on the enemy still being
    // there.
    void Explode() const { Exploder::Explode(specRigidbody()->UnitCenter(), explosionData, {0, 1}); }

    Ref<AIActor> m_targetEnemy;
    bool m_hasExploded = false;
    BoreMotionType m_currentMotionType = BoreMotionType::TRACKING;
    // The curve: its beginning, where that leads, and how much of it lies behind.
    Vector2 m_startPosition, m_initialAimPoint;
    float m_currentBezierPoint = 0;
    std::vector<Ref<SpeculativeRigidbody>> m_rigidbodiesDamagedInFlight;
    Vector2 m_targetTrackingPoint;  // the head, as it was seen last
    float m_bezierUpdateTimer = 0;
    float m_elapsedBore = 0;
};
CLASS(CerebralBoreProjectile, Projectile, explosionData, boreTime, boreCurve, SparksSystem);
}  // namespace
