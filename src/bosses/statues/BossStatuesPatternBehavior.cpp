/*
 * Drives one attack of the whole group through its states: go to the starting points, hop in the
 * pattern, come to rest. Update starts it, ContinuousUpdate moves it on, and SetState runs the
 * leave and enter hooks, so that speeds and flags set for one state are taken back at its end.
 * Derived patterns steer by setting the statues' targets. Who is in m_activeStatues is settled
 * when an attack begins, and the order there is that of the places.
 */
#include "bosses/statues/BossStatuesPatternBehavior.h"

#include <numeric>

#include "actors/HealthHaver.h"
#include "ai/AttackSign.h"
#include "bosses/statues/BossStatuesController.h"
#include "core/OrvikMathCollege.h"
#include "core/OrvikUtility.h"
#include "core/Vector2Extensions.h"

CLASS(BossStatuesPatternBehaviorStatueAttack, Object);
CLASS(BossStatuesPatternBehavior, BasicAttackBehavior, numStatues, OverrideMoveSpeed, waitForStartingPositions,
      attackType);

// --- When it begins and ends ---

void BossStatuesPatternBehavior::Start() {
    BasicAttackBehavior::Start();
    m_statuesController = m_gameObject->GetComponent<BossStatuesController>();
    m_activeStatues = m_statuesController->allStatues;
    numStatuesArray = OrvikUtility::ParsePageNums(numStatues);
}

void BossStatuesPatternBehavior::Upkeep() {
    BasicAttackBehavior::Upkeep();
    m_stateTimer = std::max(0.0f, m_stateTimer - m_deltaTime);
}

bool BossStatuesPatternBehavior::IsReady() {
    // NumLivingStatues must be in the list: with "2-4" a last lone statue doesn't begin this
    // pattern.
    return BasicAttackBehavior::IsReady() &&
           std::ranges::count(numStatuesArray, m_statuesController->NumLivingStatues) > 0 &&
           std::ranges::none_of(LivingStatues(), &BossStatueController::IsTransforming);
}

BehaviorResult BossStatuesPatternBehavior::Update() {
    if (BehaviorResult result = BasicAttackBehavior::Update(); result != BehaviorResult::Continue) return result;
    if (!IsReady()) return BehaviorResult::Continue;
    UseSkill();
    SetState(waitForStartingPositions ? PatternState::MovingToStartingPosition : PatternState::InProgress);
    return BehaviorResult::RunContinuous;
}

ContinuousBehaviorResult BossStatuesPatternBehavior::ContinuousUpdate() {
    // A dead statue stays in m_activeStatues until the next attack, so this holds true from then
    // on; the check of the state makes Ending run once.
    if (m_state != PatternState::Ending && AnyStatuesHaveDied()) {
        Ending();
        SetState(PatternState::Ending);
        return ContinuousBehaviorResult::Continue;
    }
    if (m_state == PatternState::InProgress) {
        InProgress();
        // If the statues are grounded and ready already, the attack finishes below in this same
        // frame.
        if (IsFinished()) SetState(PatternState::Ending);
    } else if (m_state == PatternState::MovingToStartingPosition) {
        // The way to the places gets its estimated time first. After that the statues are told to
        // stand, and the pattern waits until the last one has landed.
        if (m_stateTimer > 0) return ContinuousBehaviorResult::Continue;
        MovingToStartingPosition();
        if (AreAllGroundedAndReadyToJump()) SetState(PatternState::InProgress);
    }
    const bool isOver = m_state == PatternState::Ending && AreAllGroundedAndReadyToJump();
    return isOver ? ContinuousBehaviorResult::Finished : ContinuousBehaviorResult::Continue;
}

void BossStatuesPatternBehavior::EndContinuousUpdate() {
    BasicAttackBehavior::EndContinuousUpdate();
    for (BossStatueController* statue : m_activeStatues) {
        if (!statue) continue;
        statue->ClearQueuedAttacks();
        statue->State = StatueState::WaitForAttack;
    }
    m_updateEveryFrame = false;
    UpdateCooldowns();
    // Also when the attack is cut short: leaving the state through SetState drops IsTransitioning
    // or the speed override.
    SetState(PatternState::Idle);
}

// --- States ---

void BossStatuesPatternBehavior::SetState(PatternState state) {
    // Keeps the hooks to one run for each change. EndState still sees the old m_state, BeginState
    // the new one.
    if (m_state == state) return;
    EndState(m_state);
    m_state = state;
    BeginState(state);
}

void BossStatuesPatternBehavior::BeginState(PatternState state) {
    switch (state) {
        case PatternState::MovingToStartingPosition: {
            m_stateTimer = 0;
            UseSkill2();
            // Time for the farthest statue, pauses included: speed 10 with hops of 0.33 and rests
            // of 0.15 makes 6.875, so 11 units take 1.6 s.
            const float speed = m_statuesController->GetEffectiveMoveSpeed(m_statuesController->transitionMoveSpeed);
            for (const BossStatueController* statue : m_activeStatues)
                if (statue) m_stateTimer = std::max(m_stateTimer, statue->DistancetoTarget() / speed);
            break;
        }
        case PatternState::InProgress: UseSkill3(); break;
        case PatternState::Ending: UseSkill4(); break;
        case PatternState::Idle: break;
    }
}

void BossStatuesPatternBehavior::EndState(PatternState state) {
    if (state == PatternState::MovingToStartingPosition) UseSkill5();
    if (state == PatternState::InProgress) UseSkill6();
}

void BossStatuesPatternBehavior::UseSkill() {
    TellPeer<&BossStatuesPatternBehavior::UseSkill>();
    // Before InitPositions, where patterns space the places by the number of active statues and
    // may read them without a check for null.
    std::erase_if(m_activeStatues,
                  [](const Ref<BossStatueController>& statue) { return !statue || statue->healthHaver()->IsDead(); });
    InitPositions();
    // After InitPositions, which may reorder the statues: an attack's index means a place in the
    // pattern, not a certain statue.
    if (attackType) attackType->Start(m_activeStatues);
    for (const BossStatueController* statue : LivingStatues())
        AttackSign::Sound(*statue->aiActor(), AttackSign::KindOf(*this));
}

void BossStatuesPatternBehavior::UseSkill2() {
    TellPeer<&BossStatuesPatternBehavior::UseSkill2>();
    m_statuesController->IsTransitioning = true;
    SetActiveState(StatueState::HopToTarget);
}

void BossStatuesPatternBehavior::UseSkill3() {
    constexpr float kBefore = -0.02f;  // for the attacks without a delay
    TellPeer<&BossStatuesPatternBehavior::UseSkill3>();
    m_timeElapsed = 0;
    SetActiveState(StatueState::HopToTarget);
    // With the default -1 the controller's own moveSpeed stays in force.
    if (OverrideMoveSpeed > 0) m_statuesController->OverrideMoveSpeed = OverrideMoveSpeed;
    // A timed attack fires when prev < delay <= now. From -0.02 to 0 a delay of 0 fits; the next
    // window begins after 0 and doesn't fire it again.
    if (attackType) attackType->Update(kBefore, 0, m_activeStatues);
}

void BossStatuesPatternBehavior::UseSkill4() {
    TellPeer<&BossStatuesPatternBehavior::UseSkill4>();
    SetActiveState(StatueState::StandStill);
}

void BossStatuesPatternBehavior::UseSkill5() {
    TellPeer<&BossStatuesPatternBehavior::UseSkill5>();
    m_statuesController->IsTransitioning = false;
}

void BossStatuesPatternBehavior::UseSkill6() {
    TellPeer<&BossStatuesPatternBehavior::UseSkill6>();
    m_statuesController->OverrideMoveSpeed.reset();
}

void BossStatuesPatternBehavior::MovingToStartingPosition() {
    TellPeer<&BossStatuesPatternBehavior::MovingToStartingPosition>();
    SetActiveState(StatueState::StandStill);
}

void BossStatuesPatternBehavior::InProgress() {
    TellPeer<&BossStatuesPatternBehavior::InProgress>();
    // Counted up first, so that each window begins where the last one ended.
    m_timeElapsed += m_deltaTime;
    UpdatePositions();
    if (attackType) attackType->Update(m_timeElapsed - m_deltaTime, m_timeElapsed, m_activeStatues);
}

void BossStatuesPatternBehavior::Ending() {
    TellPeer<&BossStatuesPatternBehavior::Ending>();
    for (BossStatueController* statue : m_activeStatues)
        if (statue) statue->ForceStopBulletScript();
    // For a pattern's own leavings, such as bullets that no statue fired.
    OnStatueDeath();
}

// --- The statues ---

std::vector<BossStatueController*> BossStatuesPatternBehavior::LivingStatues() const {
    std::vector<BossStatueController*> living;
    for (BossStatueController* statue : m_activeStatues)
        if (statue && statue->healthHaver()->IsAlive()) living.push_back(statue);
    return living;
}

bool BossStatuesPatternBehavior::AnyStatuesHaveDied() const { return LivingStatues().size() < m_activeStatues.size(); }

void BossStatuesPatternBehavior::SetActiveState(StatueState state) const {
    for (BossStatueController* statue : LivingStatues()) statue->State = state;
}

bool BossStatuesPatternBehavior::AreAllGrounded() const {
    return std::ranges::all_of(LivingStatues(), &BossStatueController::IsGrounded);
}

bool BossStatuesPatternBehavior::AreAllGroundedAndReadyToJump() const {
    return AreAllGrounded() && std::ranges::all_of(LivingStatues(), &BossStatueController::ReadyToJump);
}

// Tries each order, 24 for four statues, and sums the ways. order[i] is the place of statue i, so
// positions needs a point for each active statue.
void BossStatuesPatternBehavior::ReorderStatues(const std::vector<Vector2>& positions) {
    std::vector<size_t> order(m_activeStatues.size()), best;
    std::iota(order.begin(), order.end(), 0);
    float shortest = std::numeric_limits<float>::max();
    do {
        float length = 0;
        for (size_t i = 0; i < order.size(); ++i)
            if (const BossStatueController* statue = m_activeStatues[i])
                length += Vector2::Distance(statue->GroundPosition(), positions[order[i]]);
        // In a do-while, continue goes to the condition, so the next order is still made. On a tie
        // the earlier order stays.
        if (length >= shortest) continue;
        shortest = length;
        best = order;
    } while (std::ranges::next_permutation(order).found);
    // From a copy, since writing in place would overwrite statues not yet moved.
    const auto statues = m_activeStatues;
    for (size_t i = 0; i < best.size(); ++i) m_activeStatues[best[i]] = statues[i];
}

void BossStatuesPatternBehavior::SetTargets(const std::vector<Vector2>& positions) const {
    // There must be no more points than active statues.
    for (size_t i = 0; i < positions.size(); ++i)
        if (m_activeStatues[i]) m_activeStatues[i]->Target = positions[i];
}

float BossStatuesPatternBehavior::MoveSpeed() const {
    return m_statuesController->GetEffectiveMoveSpeed(OverrideMoveSpeed > 0 ? OverrideMoveSpeed
                                                                            : m_statuesController->moveSpeed);
}

float BossStatuesPatternBehavior::FirstAngle() const {
    // Counts the dead ones too, so that deaths don't change it: four give 45 degrees.
    return 180 / static_cast<float>(m_statuesController->allStatues.size());
}

std::vector<Vector2> PointsOnCircle(Vector2 center, float radius, const std::vector<float>& angles) {
    std::vector<Vector2> points;
    for (float angle : angles) points.push_back(center + OrvikMathCollege::DegreesToVector(angle, radius));
    return points;
}

std::vector<float> AnglesOfCircle(size_t count, float firstAngle) {
    std::vector<float> angles;
    // Four from 45 give 45, 135, 225 and 315. Angles may pass 360, and a count of 0 gives none.
    for (size_t i = 0; i < count; ++i)
        angles.push_back(firstAngle + 360 / static_cast<float>(count) * static_cast<float>(i));
    return angles;
}
