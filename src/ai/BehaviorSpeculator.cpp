/*
 * Runs a creature's behaviours. WhenStarted flattens the five lists into m_behaviors, and
 * EachFrame then lowers the timers, gives the behaviours that are due their Upkeep, lets others
 * end what runs on, and asks for decisions class by class. A behaviour that answers RunContinuous
 * or RunContinuousInClass is remembered and gets ContinuousUpdate in later rounds until it
 * finishes, is overridden or is interrupted. Target and time scale are those of the AIActor if
 * there is one, else fields kept here.
 */
#include "ai/BehaviorSpeculator.h"

#include "actors/AIActor.h"
#include "actors/AIAnimator.h"
#include "actors/HealthHaver.h"
#include "ai/AttackBehaviorGroup.h"
#include "ai/BasicAttackBehavior.h"
#include "ai/HeadSign.h"
#include "ai/SequentialAttackBehaviorGroup.h"
#include "ai/SimultaneousAttackBehaviorGroup.h"
#include "core/OrvikTime.h"
#include "dungeon/rooms/RoomHandler.h"
#include "engine/math/Random.h"
#include "items/shops/BaseShopController.h"
#include "net/GameNetPortal.h"
#include "physics/SpeculativeRigidbody.h"
#include "render/spkSpriteAnimator.h"

CLASS(BehaviorSpeculator, OrvikBehaviour, InstantFirstTick, TickInterval, PostAwakenDelay, RemoveDelayOnReinforce,
      OverrideStartingFacingDirection, StartingFacingDirection, SkipTimingDifferentiator, OverrideBehaviors,
      TargetBehaviors, MovementBehaviors, AttackBehaviors, OtherBehaviors);
BehaviorSpeculator* OrvikBehaviour::behaviorSpeculator() const { return Sibling(&OrvikCache::behaviorSpeculator); }

AttackBehaviorGroup* BehaviorSpeculator::AttackBehaviorGroup() const {
    for (AttackBehaviorBase* attack : AttackBehaviors)
        if (auto* group = As<::AttackBehaviorGroup>(attack)) return group;
    return nullptr;
}

GameActor* BehaviorSpeculator::PlayerTarget() const {
    return m_aiActor ? m_aiActor->PlayerTarget.Get() : m_playerTarget.Get();
}

void BehaviorSpeculator::SetPlayerTarget(GameActor* target) {
    if (m_aiActor)
        m_aiActor->PlayerTarget = target;
    else
        m_playerTarget = target;
}

SpeculativeRigidbody* BehaviorSpeculator::TargetRigidbody() const {
    if (m_aiActor) return m_aiActor->TargetRigidbody();
    return m_playerTarget ? m_playerTarget->specRigidbody() : nullptr;
}

Vector2 BehaviorSpeculator::TargetVelocity() const {
    if (m_aiActor) return m_aiActor->TargetVelocity();
    return m_playerTarget ? m_playerTarget->specRigidbody()->Velocity : Vector2();
}

float BehaviorSpeculator::LocalTimeScale() const { return m_aiActor ? m_aiActor->LocalTimeScale : m_localTimeScale; }

void BehaviorSpeculator::SetLocalTimeScale(float scale) {
    (m_aiActor ? m_aiActor->LocalTimeScale : m_localTimeScale) = scale;
}

float BehaviorSpeculator::LocalDeltaTime() const {
    return m_aiActor ? m_aiActor->LocalDeltaTime() : OrvikTime::DeltaTime() * m_localTimeScale;
}

float BehaviorSpeculator::GetGroupCooldownTimer(const std::string& groupName) const {
    float timer;
    m_groupCooldownTimers.TryGetValue(groupName, timer);
    return timer;
}

// --- Life ---

void BehaviorSpeculator::WhenStarted() {
    isBindBaseShopController = gameObject()->GetComponentInParent<BaseShopController>();
    m_aiActor = aiActor();
    if (healthHaver()) {
        if (m_aiActor) healthHaver()->OnPreDeath.Add<&BehaviorSpeculator::HandlePreDeath>(this);
        healthHaver()->OnDamaged.Add<&BehaviorSpeculator::HandleDamaged>(this);
    }
    if (OverrideStartingFacingDirection && aiAnimator()) aiAnimator()->SetFacingDirection(StartingFacingDirection);
    // Comes before the behaviours begin, so that their Init and Start can use the body.
    if (m_aiActor) m_aiActor->specRigidbody()->Initialize();
    m_hasBegun = true;
    RegisterBehaviors();
    // Goes by index because a Start may call RefreshBehaviors, which refills m_behaviors and would
    // leave an iterator dangling.
    for (size_t i = 0; i < m_behaviors.size(); ++i) Begin(m_behaviors[i]);
    // The first frame adds its time to this and so passes the interval at once: 0.1 + 0.02 > 0.1.
    // Otherwise the first tick comes only after a whole interval.
    if (InstantFirstTick) m_tickTimer = TickInterval;
    m_postAwakenDelay = PostAwakenDelay;
}

template <class Callback>
void BehaviorSpeculator::ForEachClassList(Callback&& callback) {
    // This order gives the classes their numbers from 0 to 4, so it must agree with the kOverride
    // to kOther enum and with kClasses.
    callback(OverrideBehaviors);
    callback(TargetBehaviors);
    callback(MovementBehaviors);
    callback(AttackBehaviors);
    callback(OtherBehaviors);
}

// Class c takes the places from m_classStarts[c] up to, but without, m_classStarts[c + 1]. Lists
// of 1, 2, 0, 3 and 1 behaviours give the starts 0, 1, 3, 3, 6, 7, so the empty movement class
// spans 3 to 3. Null entries are left out and don't count.
void BehaviorSpeculator::RegisterBehaviors() {
    m_behaviors.clear();
    int behaviorClass = 0;
    ForEachClassList([&](const auto& list) {
        for (const auto& behavior : list)
            if (behavior) m_behaviors.push_back(behavior);
        m_classStarts[++behaviorClass] = static_cast<int>(m_behaviors.size());
    });
}

void BehaviorSpeculator::Begin(BehaviorBase* behavior) {
    behavior->Init(gameObject(), m_aiActor, aiShooter());
    behavior->Start();
}

void BehaviorSpeculator::RefreshBehaviors() {
    if (!m_hasBegun) return;  // its first frame will begin them all
    // The old list tells newcomers from those that have begun already, which must not go through
    // Init and Start again.
    std::vector<Ref<BehaviorBase>> oldBehaviors = m_behaviors;
    RegisterBehaviors();
    // A copy, so that the loop stays valid if a behaviour changes m_behaviors while it begins.
    std::vector<Ref<BehaviorBase>> behaviors = m_behaviors;
    for (const Ref<BehaviorBase>& behavior : behaviors)
        if (std::ranges::find(oldBehaviors, behavior) == oldBehaviors.end()) Begin(behavior);
}

void BehaviorSpeculator::WhenDestroyed() {
    for (BehaviorBase* behavior : m_behaviors) behavior->Destroy();
    OrvikBehaviour::WhenDestroyed();
}

void BehaviorSpeculator::HandlePreDeath(Vector2) {
    if (IsStunned()) EndStun();
    // All hear of the death before anything is interrupted, so the one that runs gets
    // OnActorPreDeath first and EndContinuousUpdate after it.
    for (BehaviorBase* behavior : m_behaviors) behavior->OnActorPreDeath();
    Interrupt();
}

// The first hit makes it fight at once.
void BehaviorSpeculator::HandleDamaged(float, float, CoreDamageTypes, DamageCategory, Vector2) {
    // Only this delay is dropped; a SpeculatorDelayTime of the actor still has to pass.
    m_postAwakenDelay = 0;
    healthHaver()->OnDamaged.Remove<&BehaviorSpeculator::HandleDamaged>(this);
}

// --- Frame ---

void BehaviorSpeculator::EachFrame() {
    // While it waits, no timer below goes down either.
    if (IsWaiting()) return;
    // Happens once, in the first frame that isn't spent waiting.
    if (!std::exchange(m_isFirstUpdate, true)) FirstUpdate();
    float time = LocalDeltaTime();
    auto lower = [time](float& timer) { timer = std::max(timer - time, 0.0f); };
    m_tickTimer += time;
    lower(m_globalCooldownTimer);
    lower(m_attackCooldownTimer);
    lower(m_stunTimer);
    UpdateStunVFX();
    for (float& timer : m_groupCooldownTimers.Values()) lower(timer);

    // With an interval of 0.1 and frames of 0.04 the timer reads 0.04, 0.08, 0.12, so the third
    // frame is a tick.
    bool isTick = m_tickTimer > TickInterval;
    // Read before the behaviours run, so a global cooldown that one of them sets now holds back
    // the others only from the next frame.
    bool onGlobalCooldown = m_globalCooldownTimer > 0;
    // Upkeep goes on during a stun; decisions and ContinuousUpdate wait until it is over.
    UpkeepBehaviors(isTick);
    if (!IsStunned()) UpdateBehaviors(isTick, onGlobalCooldown);
    // Must come last, since UpkeepBehaviors hands the gathered time to the behaviours as their
    // delta.
    if (isTick) m_tickTimer = 0;
}

// Also counts the delays down, so it should be called once a frame. Objects without an AIActor
// don't wait.
bool BehaviorSpeculator::IsWaiting() {
    if (!m_aiActor) return false;
    if (!m_aiActor->IsEnabled() || m_aiActor->healthHaver()->IsDead() || !m_aiActor->HasBeenAwoken()) return true;
    bool skipsDelay = RemoveDelayOnReinforce && m_aiActor->IsInReinforcementLayer;
    // The two delays run one after the other: 0.5 here and 0.3 on the actor make about 0.8
    // seconds. When the first is skipped or used up, the reference goes to the actor's own.
    float& delay = m_postAwakenDelay > 0 && !skipsDelay ? m_postAwakenDelay : m_aiActor->SpeculatorDelayTime;
    if (delay <= 0) return false;
    delay = std::max(delay - LocalDeltaTime(), 0.0f);
    return true;
}

// All but the first of like enemies in a room begin to attack at times of their own.
void BehaviorSpeculator::FirstUpdate() {
    constexpr float kMinVariance = 0.2f, kMinSpread = 4;
    if (SkipTimingDifferentiator || !m_aiActor || !m_aiActor->parentRoom) return;
    if (healthHaver() && healthHaver()->IsBoss()) return;
    int count = 0;
    for (const AIActor* enemy : m_aiActor->parentRoom->GetActiveEnemies(RoomHandler::ActiveEnemyType::All)) {
        if (!enemy || enemy->EnemyGuid != m_aiActor->EnemyGuid) continue;
        // The first of its kind in the room leaves here and keeps its timing unchanged.
        if (count++ == 0 && enemy == m_aiActor) return;
    }
    if (count < 2) return;

    std::optional<float> quickest;
    auto spread = [&](AttackBehaviorBase* attack) {
        // A sequence is judged by its last attack, and an empty one is passed over.
        if (auto* sequence = As<SequentialAttackBehaviorGroup>(attack))
            attack = sequence->AttackBehaviors.empty() ? nullptr : sequence->AttackBehaviors.back().Get();
        auto* basic = As<BasicAttackBehavior>(attack);
        if (!basic) return;
        basic->CooldownVariance = std::max(basic->CooldownVariance, kMinVariance);
        float cooldown =
            std::max({basic->Cooldown, basic->GlobalCooldown, basic->GroupCooldown, basic->InitialCooldown});
        // Each attack counts with its longest wait, and the shortest of these is kept: waits of 3
        // and 5 for one attack and 2 for another give 5 and 2, so quickest is 2.
        quickest = std::min(quickest.value_or(cooldown), cooldown);
    };
    ProcessAttacks(spread, true);
    // A quickest of 2 is raised to 4 and gives a random start between 0 and 4 seconds; one of 6
    // gives 0 to 6. With InstantFirstTick only the wider variance remains.
    if (quickest && !InstantFirstTick) m_attackCooldownTimer = Random::Range(0.0f, std::max(*quickest, kMinSpread));
}

void BehaviorSpeculator::UpkeepBehaviors(bool isTick) {
    float time = LocalDeltaTime();
    for (size_t i = 0; i < m_behaviors.size(); ++i) {
        BehaviorBase* behavior = m_behaviors[i];
        bool isFast = behavior->UpdateEveryFrame();
        if (!isTick && !isFast) continue;
        // A behaviour served every frame gets just the frame's time even on a tick; the gathered
        // time would count the earlier frames twice.
        behavior->SetDeltaTime(isFast ? time : m_tickTimer);
        behavior->Upkeep();
    }
    // Follows the whole Upkeep loop, so overriders judge by what they have just brought up to
    // date.
    LetOthersOverride(isTick);
}

// Anybody may end the behaviour that runs in place of all; that of a class only members of the class.
void BehaviorSpeculator::LetOthersOverride(bool isTick) {
    auto isOverridden = [=, this](const BehaviorBase* running, int from, int to) {
        for (int i = from; i < to; ++i) {
            BehaviorBase* behavior = m_behaviors[i];
            // Between ticks only behaviours that update every frame can override.
            if (behavior != running && (isTick || behavior->UpdateEveryFrame()) && behavior->OverrideOtherBehaviors())
                return true;
        }
        return false;
    };
    if (m_activeContinuousBehavior && m_activeContinuousBehavior->IsOverridable()) {
        if (isOverridden(m_activeContinuousBehavior, 0, m_classStarts.back())) EndContinuousBehavior();
    } else if (!m_classSpecificContinuousBehaviors.empty()) {
        // Of several class runs only the one that began first is looked at, so at most one ends
        // here in a frame.
        const auto& [behaviorClass, running] = m_classSpecificContinuousBehaviors.front();
        if (running->IsOverridable() &&
            isOverridden(running, m_classStarts[behaviorClass], m_classStarts[behaviorClass + 1]))
            EndClassSpecificContinuousBehavior(behaviorClass);
    }
}

// --- Decisions ---

enum { kOverride, kTarget, kMovement, kAttack, kOther };

// Both conditions must hold: between ticks a behaviour has to update every frame, and during a
// global cooldown it has to ignore that cooldown.
static bool TakesPart(const BehaviorBase& behavior, bool isTick, bool onGlobalCooldown) {
    return (isTick || behavior.UpdateEveryFrame()) && (!onGlobalCooldown || behavior.IgnoreGlobalCooldown());
}

void BehaviorSpeculator::UpdateBehaviors(bool isTick, bool onGlobalCooldown) {
    if (Ref<BehaviorBase> running = m_activeContinuousBehavior) {
        if (TakesPart(*running, isTick, onGlobalCooldown) && !IsHostsDecision(running) &&
            running->ContinuousUpdate() == ContinuousBehaviorResult::Finished)
            EndContinuousBehavior();
        // No class is asked in this round, even if the running behaviour didn't take part or has
        // just finished.
        return;
    }
    for (int behaviorClass = 0; behaviorClass < kClasses; ++behaviorClass) {
        // Skipping a class also pauses a behaviour that runs on in it, without ending it; the same
        // goes for attacks on cooldown below.
        if (behaviorClass == kMovement && PreventMovement) continue;
        if (behaviorClass == kAttack && m_attackCooldownTimer > 0) continue;
        // Only this answer stops the round. SkipRemainingClassBehaviors merely moves on to the
        // next class.
        if (UpdateBehaviorClass(behaviorClass, isTick, onGlobalCooldown) == BehaviorResult::SkipAllRemainingBehaviors)
            return;
    }
}

BehaviorResult BehaviorSpeculator::UpdateBehaviorClass(int behaviorClass, bool isTick, bool onGlobalCooldown) {
    if (Ref<BehaviorBase> running = ContinuousBehaviorOf(behaviorClass)) {
        if (TakesPart(*running, isTick, onGlobalCooldown) && !IsHostsDecision(running) &&
            running->ContinuousUpdate() == ContinuousBehaviorResult::Finished)
            EndClassSpecificContinuousBehavior(behaviorClass);
        // Holds even when the run has just ended, so the class chooses anew in the next round at
        // the earliest.
        return BehaviorResult::SkipRemainingClassBehaviors;
    }
    // The order in a list is its priority: the first behaviour that doesn't answer Continue
    // settles the class.
    for (int i = m_classStarts[behaviorClass]; i < m_classStarts[behaviorClass + 1]; ++i) {
        Ref<BehaviorBase> behavior = m_behaviors[i];
        if (!TakesPart(*behavior, isTick, onGlobalCooldown)) continue;
        switch (BehaviorResult result = behavior->Update()) {
            case BehaviorResult::Continue: break;
            case BehaviorResult::SkipRemainingClassBehaviors:
            case BehaviorResult::SkipAllRemainingBehaviors: return result;
            case BehaviorResult::RunContinuousInClass:
                m_classSpecificContinuousBehaviors.push_back({behaviorClass, behavior});
                return BehaviorResult::SkipRemainingClassBehaviors;
            case BehaviorResult::RunContinuous:
                // Runs that other classes have already begun stay in their list; they pause
                // meanwhile and go on when this one ends.
                m_activeContinuousBehavior = behavior;
                return BehaviorResult::SkipAllRemainingBehaviors;
        }
    }
    return BehaviorResult::Continue;
}

// In co-op the peer only repeats what the host's enemies do.
bool BehaviorSpeculator::IsHostsDecision(const BehaviorBase* behavior) const {
    // True only on the peer, for attacks and overrides of creatures that are neither pets nor
    // bound to a shop. Such a run gets no ContinuousUpdate there, so it ends by an override or an
    // interruption and not by finishing.
    if (!GameNetPortal::IsMultiplayerMode() || !GameNetPortal::IsViceClient()) return false;
    if (!As<AttackBehaviorBase>(behavior) && !As<OverrideBehaviorBase>(behavior)) {
        if (debug && behavior == m_activeContinuousBehavior)
            Log::Error("测试:副机本地行为运行:{0}", behavior->GetClass().name);
        return false;
    }
    return !isBindBaseShopController && !(m_aiActor && m_aiActor->IsPet());
}

// --- What runs on ---

BehaviorBase* BehaviorSpeculator::ContinuousBehaviorOf(int behaviorClass) const {
    // A class has at most one run, since its other behaviours aren't asked while one is under way.
    for (const ClassRun& run : m_classSpecificContinuousBehaviors)
        if (run.behaviorClass == behaviorClass) return run.behavior;
    return nullptr;
}

void BehaviorSpeculator::EndContinuousBehavior() {
    // The field is cleared first, so an EndContinuousUpdate that calls Interrupt doesn't end the
    // same run twice, and the local reference keeps the behaviour alive during the call.
    if (Ref<BehaviorBase> ended = std::exchange(m_activeContinuousBehavior, nullptr)) ended->EndContinuousUpdate();
}

void BehaviorSpeculator::EndClassSpecificContinuousBehavior(int behaviorClass) {
    Ref<BehaviorBase> ended = ContinuousBehaviorOf(behaviorClass);
    if (!ended) return;
    // Taken off the list before it is told, for the same reason as in EndContinuousBehavior.
    std::erase_if(m_classSpecificContinuousBehaviors,
                  [=](const ClassRun& run) { return run.behaviorClass == behaviorClass; });
    ended->EndContinuousUpdate();
}

void BehaviorSpeculator::Interrupt() {
    EndContinuousBehavior();
    // Classes without a run are passed over, so Interrupt may be called when nothing runs.
    for (int behaviorClass = 0; behaviorClass < kClasses; ++behaviorClass)
        EndClassSpecificContinuousBehavior(behaviorClass);
}

void BehaviorSpeculator::InterruptAndDisable() {
    Interrupt();
    SetEnabled(false);
}

bool BehaviorSpeculator::IsInterruptable() const {
    // True when nothing runs, but a single run that isn't overridable makes it false.
    return (!m_activeContinuousBehavior || m_activeContinuousBehavior->IsOverridable()) &&
           std::ranges::all_of(m_classSpecificContinuousBehaviors,
                               [](const ClassRun& run) { return run.behavior->IsOverridable(); });
}

// --- Attacks ---

AttackBehaviorBase* BehaviorSpeculator::ActiveContinuousAttackBehavior() const {
    if (auto* attack = As<AttackBehaviorBase>(m_activeContinuousBehavior)) return attack;
    return As<AttackBehaviorBase>(ContinuousBehaviorOf(kAttack));
}

// Opens groups down to their single attacks: a group of A and another group of B and C calls func
// for A, B and C, but not for the groups. With skipSimultaneous, a simultaneous group is left out
// with all it holds.
static void ProcessAttack(AttackBehaviorBase* attack, const std::function<void(AttackBehaviorBase*)>& func,
                          bool skipSimultaneous) {
    const auto* group = dynamic_cast<const IAttackBehaviorGroup*>(attack);
    if (!group) return func(attack);
    if (skipSimultaneous && As<SimultaneousAttackBehaviorGroup>(attack)) return;
    for (int i = 0; i < group->Count(); ++i) ProcessAttack(group->GetAttackBehavior(i), func, skipSimultaneous);
}

void BehaviorSpeculator::ProcessAttacks(const std::function<void(AttackBehaviorBase*)>& func, bool skipSimultaneous) {
    for (AttackBehaviorBase* attack : AttackBehaviors) ProcessAttack(attack, func, skipSimultaneous);
}

// Attacks only bring it nearer than a movement asks for.
float BehaviorSpeculator::GetDesiredCombatDistance() const {
    // Below 0 means that no movement has a wish.
    float distance = -1;
    for (const MovementBehaviorBase* movement : MovementBehaviors)
        if (float wish = movement->DesiredCombatDistance(); wish > -1)
            distance = distance < 0 ? wish : std::min(distance, wish);
    // Movements that ask for 6 and 4 give 4, and an attack ready at 3 makes it 3. Without a wish
    // the minimum stays -1, so attacks alone set no distance.
    for (AttackBehaviorBase* attack : AttackBehaviors)
        if (float range = attack->GetMinReadyRange(); range >= 0) distance = std::min(distance, range);
    return distance;
}

void BehaviorSpeculator::SetGroupCooldown(const std::string& groupName, float newCooldown) {
    if (newCooldown > GetGroupCooldownTimer(groupName)) m_groupCooldownTimers.Set(groupName, newCooldown);
}

// Sets the timer directly, since SetGroupCooldown would ignore the lower value.
void BehaviorSpeculator::ClearGroupCooldown(const std::string& groupName) { m_groupCooldownTimers.Set(groupName, 0); }

// --- Stuns ---

bool BehaviorSpeculator::CanBeStunned() const {
    const HealthHaver* health = healthHaver();
    // Being a boss protects only where there is an AIActor, and an object without health can be
    // stunned unless ImmuneToStun is set.
    return !ImmuneToStun && !(health && ((m_aiActor && health->IsBoss()) || !health->IsVulnerable()));
}

void BehaviorSpeculator::Stun(float duration, bool createVFX) {
    if (!CanBeStunned()) return;
    // Stuns don't add up: with 1 second left, a new one of 3 makes 3, and one of 0.5 changes
    // nothing.
    m_stunTimer = std::max(m_stunTimer, duration);
    if (!IsStunned()) return;
    // If a run isn't overridable, nothing is ended; the runs just pause, because EachFrame asks
    // for no decisions under a stun, and go on afterwards.
    if (IsInterruptable()) Interrupt();
    if (!m_aiActor) return;
    // A stun that is prolonged keeps the sign it has.
    if (!m_extantStunVFX && createVFX) m_extantStunVFX = HeadSign::Show(m_aiActor, "Global VFX/VFX_Stun");
    m_aiActor->ClearPath();
}

void BehaviorSpeculator::UpdateStun(float maxStunTime) {
    // Replaces the time that is left, so unlike Stun it can shorten it, but it can't start a stun.
    if (IsStunned() && CanBeStunned()) m_stunTimer = maxStunTime;
}

void BehaviorSpeculator::EndStun() {
    m_stunTimer = 0;
    // Called here so that the sign goes at once. On death no later frame would do it, as IsWaiting
    // stops EachFrame for the dead.
    UpdateStunVFX();
}

void BehaviorSpeculator::UpdateStunVFX() {
    if (!m_extantStunVFX) return;
    if (IsStunned())
        HeadSign::Follow(m_aiActor, m_extantStunVFX);
    else
        HeadSign::Remove(m_extantStunVFX);
}
