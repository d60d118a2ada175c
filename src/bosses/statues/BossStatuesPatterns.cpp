// The patterns in which the statues hop, and what they fire in them.
#include "actors/AIActor.h"
#include "actors/AIBulletBank.h"
#include "actors/HealthHaver.h"
#include "actors/KnockbackDoer.h"
#include "bosses/common/VfxController.h"
#include "bosses/statues/BossStatuesController.h"
#include "bosses/statues/BossStatuesPatternBehavior.h"
#include "bulletscript/BulletScriptSource.h"
#include "core/OrvikMathCollege.h"
#include "core/Vector2Extensions.h"
#include "dungeon/cells/CellArea.h"
#include "dungeon/rooms/RoomHandler.h"
#include "engine/math/Mathf.h"
#include "physics/SpeculativeRigidbody.h"
#include "player/PlayerController.h"
#include "run/GameManager.h"
#include "world/games/TurboModeController.h"

// --- Attacks ---

struct BossStatuesPatternBehaviorTimedAttack {
    // Counts along the active statues in the order of their places. An index past the last of them
    // drops the attack.
    int index = 0;  // of the statue
    float delay = 0;
    BulletScriptSelector bulletScript;
};
RECORD(BossStatuesPatternBehaviorTimedAttack, index, delay, bulletScript);

// Queues a script in the frame in which the pattern's time reaches the delay: a frame from 0.48 to
// 0.52 s fires one of 0.5. A frame's end belongs to it and its beginning doesn't, so a delay right
// between two frames fires once.
class BossStatuesPatternBehaviorTimedAttacks : public BossStatuesPatternBehaviorStatueAttack {
public:
    std::vector<BossStatuesPatternBehaviorTimedAttack> attacks;

    void Update(float prevTimeElapsed, float timeElapsed, const Statues& statues) override {
        for (const auto& attack : attacks)
            if (prevTimeElapsed < attack.delay && attack.delay <= timeElapsed &&
                attack.index < static_cast<int>(statues.size()) && statues[attack.index])
                statues[attack.index]->QueuedBulletScript.push_back(attack.bulletScript);
    }
};
CLASS(BossStatuesPatternBehaviorTimedAttacks, BossStatuesPatternBehaviorStatueAttack, attacks);

struct BossStatuesPatternBehaviorConstantAttackGroup {
    int index = 0;                                   // of the statue
    std::vector<BulletScriptSelector> bulletScript;  // in turn, from the second one on
};
RECORD(BossStatuesPatternBehaviorConstantAttackGroup, index, bulletScript);

// One after another, without a pause.
class BossStatuesPatternBehaviorConstantAttacks : public BossStatuesPatternBehaviorStatueAttack {
public:
    std::vector<BossStatuesPatternBehaviorConstantAttackGroup> attacks;

    // Must run before Update, which indexes this list by the statue's place. Each attack begins
    // its turns anew.
    void Start(const Statues& statues) override { m_bulletScriptIndices.assign(statues.size(), 0); }
    void Update(float, float, const Statues& statues) override {
        // Of two groups with the same index, the first with scripts serves the statue, since it
        // fills the queue before the second one looks.
        for (const auto& group : attacks) {
            if (group.index >= static_cast<int>(statues.size()) || group.bulletScript.empty()) continue;
            BossStatueController* statue = statues[group.index];
            // A script still in the queue holds back the next.
            if (!statue || !statue->QueuedBulletScript.empty()) continue;
            size_t& next = m_bulletScriptIndices[group.index];
            // Steps on before it reads: three scripts come in the order 1, 2, 0, 1.
            next = (next + 1) % group.bulletScript.size();
            statue->QueuedBulletScript.push_back(group.bulletScript[next]);
        }
    }

private:
    std::vector<size_t> m_bulletScriptIndices;  // by statues
};
CLASS(BossStatuesPatternBehaviorConstantAttacks, BossStatuesPatternBehaviorStatueAttack, attacks);

namespace {
// Empty when there is no player; the callers then keep the point they had.
std::optional<Vector2> NearestPlayer(Vector2 point) {
    const PlayerController* player = GameManager::Instance()->GetPlayerClosestToPoint(point);
    if (!player) return {};
    return player->specRigidbody()->UnitCenter();
}

// The room's floor, less a margin at each side.
struct RoomBounds {
    Vector2 lowerLeft, upperRight;

    RoomBounds() = default;
    RoomBounds(const BossStatueController& statue, Vector2 marginBelow, Vector2 marginAbove) {
        const CellArea& area = *statue.aiActor()->parentRoom->area;
        // A room at (10, 20) of 30 by 20 with margins (1, 1) and (1, 5) gives (11, 21) to (39,
        // 35).
        lowerLeft = area.basePosition.ToVector2() + marginBelow;
        upperRight = (area.basePosition + area.dimensions).ToVector2() - marginAbove;
    }
};
}  // namespace

// --- A ring that turns, and follows the players ---

class BossStatuesCircleBehavior : public BossStatuesPatternBehavior {
public:
    float Duration = 0;
    float CircleRadius = 0;
    bool UseFixedCircleCenter = false;  // at first
    float CircleCenterVelocity = 0;

    void Start() override {
        BossStatuesPatternBehavior::Start();
        // After the base, which finds the controller that FirstAngle asks.
        m_cachedStatueAngle = FirstAngle();
    }
    void Upkeep() override {
        // Runs in every state, but BeginState sets it afresh when the ring starts, so the way to
        // the places costs nothing.
        m_durationTimer -= m_deltaTime;
        BossStatuesPatternBehavior::Upkeep();
    }
    void EndContinuousUpdate() override {
        BossStatuesPatternBehavior::EndContinuousUpdate();
        // The next circle goes on from where this one stopped instead of jumping back to the first
        // angle.
        if (!m_statueAngles.empty()) m_cachedStatueAngle = OrvikMathCollege::ClampAngle360(m_statueAngles.front());
    }

protected:
    void BeginState(PatternState state) override {
        if (state == PatternState::InProgress) m_durationTimer = Duration;
        BossStatuesPatternBehavior::BeginState(state);
    }

    void InitPositions() override {
        // Needs at least one active statue. The widest margin is at the top.
        m_room = RoomBounds(*m_activeStatues.front(), {1, 1}, {1, 5});
        m_circularSpeed = MoveSpeed();
        // 360 over the seconds for one round, so that the rim moves at m_circularSpeed: radius 5
        // at 3.4375 takes about 9.14 s, or 39.4 degrees a second. CircleRadius must be above 0.
        m_rotationSpeed = 360 / (CircleRadius * 2 * Mathf::PI / m_circularSpeed);
        m_statueAngles = AnglesOfCircle(m_activeStatues.size(), m_cachedStatueAngle);
        Vector2 sum;
        for (const BossStatueController* statue : m_activeStatues) sum += statue->GroundPosition();
        // Otherwise the mean of the statues' places, moved inwards if the ring would reach past
        // the room.
        m_circleCenter = UseFixedCircleCenter ? m_statuesController->PatternCenter()
                                              : InRoom(sum / static_cast<float>(m_activeStatues.size()));
        ReorderStatues(Points());
        SetTargets(Points());
    }

    void UpdatePositions() override {
        // Without a player the centre stays and the ring still turns.
        if (std::optional<Vector2> player = NearestPlayer(m_circleCenter))
            m_circleCenter = InRoom(Vector2::MoveTowards(m_circleCenter, *player, CircleCenterVelocity * m_deltaTime));
        for (float& angle : m_statueAngles) angle += m_rotationSpeed * m_deltaTime;
        SetTargets(Points());
        // Written each frame, over the value that UseSkill3 may have set; UseSkill6 clears it when
        // the ring ends.
        m_statuesController->OverrideMoveSpeed = m_circularSpeed + 2 * CircleCenterVelocity;  // to keep up with it
    }

    bool IsFinished() override { return m_durationTimer <= 0; }

private:
    std::vector<Vector2> Points() const { return PointsOnCircle(m_circleCenter, CircleRadius, m_statueAngles); }
    Vector2 InRoom(Vector2 center) const {
        // The centre keeps one radius from each edge: between 11 and 39, a radius of 5 leaves 16
        // to 34.
        const Vector2 reach(CircleRadius, CircleRadius);
        return Vector2Extensions::Clamp(center, m_room.lowerLeft + reach, m_room.upperRight - reach);
    }

    std::vector<float> m_statueAngles;
    float m_cachedStatueAngle = 0;  // where the next circle begins
    float m_rotationSpeed = 0;      // degrees a second
    float m_circularSpeed = 0;
    RoomBounds m_room;
    Vector2 m_circleCenter;
    float m_durationTimer = 0;
};
CLASS(BossStatuesCircleBehavior, BossStatuesPatternBehavior, Duration, CircleRadius, UseFixedCircleCenter,
      CircleCenterVelocity);

// --- A ring that stamps in time, around a great pattern ---

class BossStatuesCrosshairBehavior : public BossStatuesPatternBehavior {
public:
    float CircleRadius = 0;
    // From the first landing to the second one; SequentialJumpDelays lie between the later ones.
    float InitialJumpDelay = 0;
    float SequentialJumpDelays = 0;
    std::string AttackVfx;
    float AttackVfxPreTimer = 0;  // before the statues land
    BulletScriptSelector BulletScript;

    void Start() override {
        BossStatuesPatternBehavior::Start();
        m_cachedStatueAngle = FirstAngle();
        if (!TurboModeController::IsActive()) return;
        // Shorter delays keep the stamps in time with faster bullets: a multiplier of 1.25 would
        // make 1 s into 0.8. The fields themselves are changed, so Start must run once for an
        // object.
        InitialJumpDelay /= TurboModeController::sEnemyBulletSpeedMultiplier;
        SequentialJumpDelays /= TurboModeController::sEnemyBulletSpeedMultiplier;
    }
    ContinuousBehaviorResult ContinuousUpdate() override {
        // Before the base, which adds to m_timeElapsed and may end the state in the same call.
        if (State() == PatternState::InProgress) KeepTime();
        return BossStatuesPatternBehavior::ContinuousUpdate();
    }
    void EndContinuousUpdate() override {
        BossStatuesPatternBehavior::EndContinuousUpdate();
        if (!m_statueAngles.empty()) m_cachedStatueAngle = OrvikMathCollege::ClampAngle360(m_statueAngles.front());
    }

    // The steps of an attack that the other peer repeats by their names.

    void StartBeginState() {
        TellPeer<&BossStatuesCrosshairBehavior::StartBeginState>();
        m_hasStarted = m_hasPlayedAttackVfx = false;
        for (BossStatueController* statue : LivingStatues()) {
            statue->aiActor()->knockbackDoer()->SetImmobile(true, kReason);
            // Multiplied, not set, so that other changes to it survive. EndInProgress doubles it
            // back, and the two must stay each other's inverse.
            statue->healthHaver()->AllDamageMultiplier *= 0.5f;
            statue->SuppressShootVfx = true;
        }
        Stamp();
    }

    // Keeps the beat. It waits for the first landing, then goes back and forth between two phases:
    // in the air until the last statue has landed, and on the ground until it's time to leave
    // again.
    void KeepTime() {
        TellPeer<&BossStatuesCrosshairBehavior::KeepTime>();
        if (!m_hasStarted) return WaitForFirstLanding();
        m_jumpTimer -= m_deltaTime;
        MaybePlayAttackVfx(m_jumpTimer);
        if (!m_isGrounded) {
            // So that they don't hop on by themselves when they land.
            SetActiveState(StatueState::StandStill);
            m_isGrounded = AreAllGrounded();
            if (!m_isGrounded) return;
            // The landing is over: the effect may play for the next one, and the haste of
            // ReturnToPlaces ends.
            m_hasPlayedAttackVfx = false;
            m_statuesController->OverrideMoveSpeed.reset();
        } else if (m_jumpTimer <= m_statuesController->attackHopTime) {
            // Leaves the ground one hop time ahead, so that the landing falls on the beat.
            Stamp();
            ReturnToPlaces();
            m_isGrounded = false;
            // Added, not set, so that a late frame doesn't shift the beat. With 0.33 left and a
            // delay of 0.8 the timer goes to 1.13, and the next take-off comes 0.8 s later.
            m_jumpTimer += SequentialJumpDelays;
        }
    }

    void EndInProgress() {
        TellPeer<&BossStatuesCrosshairBehavior::EndInProgress>();
        m_statuesController->bulletBank()->PostTonwellEvent("Stop_ENM_statue_ring_01");
        // EndState here doesn't call the base, so the override that UseSkill6 would clear is
        // cleared here.
        m_statuesController->OverrideMoveSpeed.reset();
        for (BossStatueController* statue : LivingStatues()) {
            statue->aiActor()->knockbackDoer()->SetImmobile(false, kReason);
            statue->healthHaver()->AllDamageMultiplier *= 2;
            statue->SuppressShootVfx = false;
        }
    }

protected:
    void InitPositions() override {
        m_statueAngles = AnglesOfCircle(m_activeStatues.size(), m_cachedStatueAngle);
        const std::vector<Vector2> points =
            PointsOnCircle(m_statuesController->PatternCenter(), CircleRadius, m_statueAngles);
        ReorderStatues(points);
        SetTargets(points);
        m_hasStarted = false;
    }
    void UpdatePositions() override {}

    void BeginState(PatternState state) override {
        // The base comes first: its UseSkill3 zeroes m_timeElapsed, from which the first landing
        // is timed.
        BossStatuesPatternBehavior::BeginState(state);
        if (state == PatternState::InProgress) StartBeginState();
    }
    void EndState(PatternState state) override {
        if (state == PatternState::MovingToStartingPosition) UseSkill5();
        if (state == PatternState::InProgress) EndInProgress();
    }

    // The script begins at the first landing. Without m_hasStarted a source that is missing or has
    // ended would finish the pattern before that.
    bool IsFinished() override { return m_hasStarted && (!m_bulletSource || m_bulletSource->IsEnded()); }

    void OnStatueDeath() override {
        if (!m_bulletSource) return;
        // The place is read before the object goes. The clearing runs on the controller, so it
        // outlasts the source.
        m_statuesController->ClearBullets(m_bulletSource->transform()->Position());
        m_bulletSource->gameObject()->Destroy();
        m_bulletSource = nullptr;
        m_statuesController->bulletBank()->PostTonwellEvent("Stop_ENM_statue_ring_01");
    }

private:
    static constexpr const char* kReason = "CrosshairBehavior";

    // A hop without bullets.
    void Stamp() const {
        for (BossStatueController* statue : LivingStatues()) {
            statue->QueuedBulletScript.emplace_back();
            statue->State = StatueState::HopToTarget;
        }
    }

    // Who was pushed away comes back within one hop.
    void ReturnToPlaces() const {
        // The farthest statue sets the speed for all, with half as much again to spare: 2 units in
        // 0.33 s ask for about 9.1, while 0.5 units ask for 2.3 and the default moveSpeed of 5
        // wins.
        constexpr float kHaste = 1.5f;
        float distance = 0;
        for (const BossStatueController* statue : LivingStatues())
            distance = std::max(distance, statue->DistancetoTarget());
        if (distance > 0)
            m_statuesController->OverrideMoveSpeed =
                std::max(m_statuesController->moveSpeed, distance * kHaste / m_statuesController->attackHopTime);
    }

    void WaitForFirstLanding() {
        constexpr float kTakeOff = 0.1f;
        // The jump timer doesn't run yet, so the time left comes from the hop's length.
        MaybePlayAttackVfx(m_statuesController->attackHopTime - m_timeElapsed);
        // Just after the start the statues may still stand on the ground, and that would pass for
        // a landing.
        if (m_timeElapsed <= kTakeOff) return;
        SetActiveState(StatueState::StandStill);
        if (!AreAllGrounded()) return;
        m_hasStarted = m_isGrounded = true;
        ShootBulletScript();
        m_hasPlayedAttackVfx = false;
        m_jumpTimer = InitialJumpDelay;
    }

    void MaybePlayAttackVfx(float secondsLeft) {
        if (m_hasPlayedAttackVfx || AttackVfxPreTimer <= secondsLeft) return;
        m_hasPlayedAttackVfx = true;
        if (auto* effects = m_gameObject->GetComponent<VfxController>()) effects->PlayVfx(AttackVfx);
    }

    void ShootBulletScript() {
        // Made at first use and kept for later attacks; OnStatueDeath destroys it, and the next
        // attack makes a new one.
        if (!m_bulletSource) {
            GameObject* place = GameObject::Create("crazy shoot point");
            place->transform()->SetPosition(ToVector3ZisY(m_statuesController->PatternCenter()));
            m_bulletSource = place->AddComponent<BulletScriptSource>();
        }
        BulletScriptSource::Run(m_bulletSource->gameObject(), m_statuesController->bulletBank(), BulletScript);
    }

    Ref<BulletScriptSource> m_bulletSource;
    std::vector<float> m_statueAngles;
    float m_cachedStatueAngle = 0;
    float m_jumpTimer = 0;  // until the statues land
    bool m_hasStarted = false;
    bool m_isGrounded = false;
    bool m_hasPlayedAttackVfx = false;
};
CLASS(BossStatuesCrosshairBehavior, BossStatuesPatternBehavior, CircleRadius, InitialJumpDelay, SequentialJumpDelays,
      AttackVfx, AttackVfxPreTimer, BulletScript);

// --- A line that sweeps across the room ---

ENUM(BossStatuesLineBehaviorDirection, LeftToRight = 0, RightToLeft = 1, TopToBottom = 2, BottomToTop = 3);

class BossStatuesLineBehavior : public BossStatuesPatternBehavior {
public:
    using Direction = BossStatuesLineBehaviorDirection;

    float Duration = 0;  // 0 for the whole way
    Direction direction = Direction::LeftToRight;

    void Upkeep() override {
        BossStatuesPatternBehavior::Upkeep();
        // Not while the statues go to their places, or a long way there would shorten the sweep.
        if (State() == PatternState::InProgress) m_durationTimer -= m_deltaTime;
    }

protected:
    void InitPositions() override {
        const RoomBounds room(*m_activeStatues.front(), {1, 1}, {1, 2});
        const float left = room.lowerLeft.x, bottom = room.lowerLeft.y;
        const float right = room.upperRight.x, top = room.upperRight.y;
        Vector2 first, last, way;
        switch (direction) {
            case Direction::LeftToRight: first = {left, top}, last = {left, bottom}, way = {1, 0}; break;
            case Direction::RightToLeft: first = {right, top}, last = {right, bottom}, way = {-1, 0}; break;
            case Direction::TopToBottom: first = {left, top}, last = {right, top}, way = {0, -1}; break;
            case Direction::BottomToTop: first = {left, bottom}, last = {right, bottom}, way = {0, 1}; break;
        }
        const float distance = way.x != 0 ? right - left : top - bottom;
        m_velocity = way * MoveSpeed();
        // Without a Duration the time is that of the whole way: 28 units at 3.4375 take about 8.1
        // s.
        m_durationTimer = Duration > 0 ? Duration : distance / MoveSpeed();
        // Cuts the line into equal parts with a statue amid each: 16 units and four statues make
        // steps of 4 and places at 2, 6, 10 and 14.
        const Vector2 step = (last - first) / static_cast<float>(m_activeStatues.size());
        m_statuePositions.clear();
        for (size_t i = 0; i < m_activeStatues.size(); ++i)
            m_statuePositions.push_back(first + step * (static_cast<float>(i) + 0.5f));
        ReorderStatues(m_statuePositions);
        SetTargets(m_statuePositions);
    }

    void UpdatePositions() override {
        // The points go on at their own pace, whether or not the statues keep up.
        for (Vector2& position : m_statuePositions) position += m_velocity * m_deltaTime;
        SetTargets(m_statuePositions);
    }

    bool IsFinished() override { return m_durationTimer <= 0; }

private:
    std::vector<Vector2> m_statuePositions;
    float m_durationTimer = 0;
    Vector2 m_velocity;
};
CLASS(BossStatuesLineBehavior, BossStatuesPatternBehavior, Duration, direction);

// --- All leap at the players ---

class BossStatuesStompBehavior : public BossStatuesPatternBehavior {
public:
    float HangTime = 1;

    void EndContinuousUpdate() override {
        // The base leaves the statues in WaitForAttack, so StandStill has to come after it.
        BossStatuesPatternBehavior::EndContinuousUpdate();
        for (BossStatueController* statue : LivingStatues()) {
            statue->IsStomping = false;
            statue->HangTime = 0;
            statue->State = StatueState::StandStill;
        }
    }

    // A step that the other peer repeats by its name.
    void StartInProgress() {
        TellPeer<&BossStatuesStompBehavior::StartInProgress>();
        // Replaces the HopToTarget that UseSkill3 set just before in the base.
        SetActiveState(StatueState::WaitForAttack);
    }

protected:
    void BeginState(PatternState state) override {
        BossStatuesPatternBehavior::BeginState(state);
        if (state == PatternState::InProgress) StartInProgress();
    }

    void InitPositions() override {
        AimAtPlayers();
        for (BossStatueController* statue : LivingStatues()) {
            // Without an attackType this pattern queues nothing else, so an empty script takes its
            // place.
            if (!attackType) statue->QueuedBulletScript.emplace_back();
            statue->IsStomping = true;
            statue->HangTime = HangTime;
        }
        m_frameCount = 0;
    }

    void UpdatePositions() override {
        AimAtPlayers();
        ++m_frameCount;
    }

    bool IsFinished() override {
        // The statues may still stand on the ground in the first frames; without this count the
        // leap could be over before it began.
        constexpr int kTakeOff = 3;
        if (m_frameCount < kTakeOff || !AreAllGrounded()) return false;
        m_statuesController->bulletBank()->PostTonwellEvent("Play_ENM_duvo_shockwave_01");
        return true;
    }

private:
    void AimAtPlayers() const {
        // Each goes for the player nearest to itself, and UpdatePositions aims anew each frame, so
        // the target follows during the leap. With no player the old target stays.
        for (BossStatueController* statue : LivingStatues())
            if (std::optional<Vector2> player = NearestPlayer(statue->GroundPosition())) statue->Target = player;
    }

    int m_frameCount = 0;
};
CLASS(BossStatuesStompBehavior, BossStatuesPatternBehavior, HangTime);
