/*
 * Runs several attacks as one: Update picks an item that is ready, starts its behaviour and keeps
 * it as the current one, and ContinuousUpdate and EndContinuousUpdate then pass through to it.
 * Choose tries newly enabled items first, then the follower named by the last item, then the next
 * in turn or a weighted draw. The last item and the count of its repeats carry over from one
 * choice to the next, and keep a boss from repeating itself while it has something else to do.
 * Enable brings in items later by their nickname.
 */
#include "ai/AttackBehaviorGroup.h"

#include "actors/AIActor.h"
#include "actors/AIAnimator.h"
#include "actors/HealthHaver.h"
#include "ai/BehaviorSpeculator.h"
#include "engine/math/Random.h"
#include "net/MonsterEvent.h"

CLASS(AttackBehaviorGroupAttackGroupItem, Object, NickName, Probability, Sign, Kind, Next, Behavior);
CLASS(AttackBehaviorGroup, CompositeAttackBehavior, ShareCooldowns, InTurn, AttackBehaviors);

// The names are handed out before the base class starts, so they are already in place during its
// Start.
void AttackBehaviorGroup::Start() {
    for (const AttackGroupItem* item : AttackBehaviors)
        if (item->Behavior) item->Behavior->groupNickname = item->NickName;
    CompositeAttackBehavior::Start();
}

// Without shared cooldowns one ready member is enough. That member may still have no Probability,
// so Update must also cope with a Choose that finds nothing.
bool AttackBehaviorGroup::IsReady() {
    if (ShareCooldowns) return CompositeAttackBehavior::IsReady();
    return IsAny([](AttackBehaviorBase* member) { return member->IsReady(); });
}

// A Probability of 0 shuts an item out of every way of choosing, in turn as well as by chance,
// until Enable raises it.
static bool CanBeChosen(const AttackBehaviorGroup::AttackGroupItem* item) {
    return item->Probability > 0 && item->Behavior && item->Behavior->IsReady();
}

// Items that share a nickname count as the same attack. Those without a name are alike only to
// themselves, or all unnamed ones would pass for one.
static bool AreAlike(const AttackBehaviorGroup::AttackGroupItem* item,
                     const AttackBehaviorGroup::AttackGroupItem* other) {
    return item == other || (other && !item->NickName.empty() && item->NickName == other->NickName);
}

bool AttackBehaviorGroup::IsOfBoss() const { return m_aiActor && m_aiActor->healthHaver()->IsBoss(); }

// A boss that did the same thing three times running would bore.
bool AttackBehaviorGroup::IsStale(const AttackGroupItem* item) const {
    // With two alike behind it, a third is refused, but only while something different could be
    // chosen. After A, A with B ready, A is stale; with B still cooling down, A may go a third
    // time, so the boss doesn't stand idle.
    return m_repeats > 1 && AreAlike(item, m_lastItem) && IsOfBoss() &&
           std::ranges::any_of(AttackBehaviors, [&](const AttackGroupItem* other) {
               return !AreAlike(other, m_lastItem) && CanBeChosen(other);
           });
}

// Seen and heard, also by the partner: something comes.
static void Announce(const AIActor* boss, const std::string& sign, AttackKind kind) {
    if (boss->aiAnimator()) boss->aiAnimator()->PlayVfx(sign);
    AttackSign::Sound(*boss, kind);
}
static const MonsterEvent<std::string, AttackKind> s_announces("AnnouncesAttack", &Announce);

bool AttackBehaviorGroup::CanChooseNew() const {
    return std::ranges::any_of(AttackBehaviors, [this](const AttackGroupItem* item) {
        return item->isNew && CanBeChosen(item) && !IsStale(item);
    });
}

// A draw by weight. While a new item can be chosen, the older ones are left out of both the total
// and the walk; the two loops must use the same filter, or the weights wouldn't add up to the
// total.
AttackBehaviorGroup::AttackGroupItem* AttackBehaviorGroup::ChooseByChance() const {
    const bool isNewWanted = CanChooseNew();
    auto canBeChosen = [&](const AttackGroupItem* item) {
        return (item->isNew || !isNewWanted) && CanBeChosen(item) && !IsStale(item);
    };
    float total = 0;
    for (const AttackGroupItem* item : AttackBehaviors)
        if (canBeChosen(item)) total += item->Probability;
    if (total == 0) return nullptr;
    float chance = Random::Range(0.0f, total);
    AttackGroupItem* chosen = nullptr;
    for (AttackGroupItem* item : AttackBehaviors) {
        if (!canBeChosen(item)) continue;
        // With weights 1, 2, 1 and a chance of 2.5, the first item leaves 1.5, which is below 2,
        // so the second is taken. The item is noted before the test, so that a chance equal to the
        // total still yields the last candidate instead of null.
        chosen = item;
        if (chance < item->Probability) break;
        chance -= item->Probability;
    }
    return chosen;
}

// The first that is ready after the last one.
AttackBehaviorGroup::AttackGroupItem* AttackBehaviorGroup::ChooseNext() const {
    const auto last = std::ranges::find(AttackBehaviors, m_lastItem);
    // With three items and the second one last, the order is third, first, second: the last one is
    // tried again only when no other is ready. Before the first attack nothing is found and the
    // search starts at 0.
    const size_t first = last == AttackBehaviors.end() ? 0 : last - AttackBehaviors.begin() + 1;
    for (size_t i = 0; i < AttackBehaviors.size(); ++i) {
        AttackGroupItem* item = AttackBehaviors[(first + i) % AttackBehaviors.size()];
        if (CanBeChosen(item)) return item;
    }
    return nullptr;
}

// Whom the last one has named.
AttackBehaviorGroup::AttackGroupItem* AttackBehaviorGroup::ChooseFollower() const {
    if (!m_lastItem || m_lastItem->Next.empty()) return nullptr;
    const auto follower = std::ranges::find_if(AttackBehaviors, [this](const AttackGroupItem* item) {
        return item->NickName == m_lastItem->Next && CanBeChosen(item) && !IsStale(item);
    });
    return follower == AttackBehaviors.end() ? nullptr : follower->Get();
}

// New items go by chance even in a group that works in turn. A follower that isn't ready is passed
// over, not waited for.
AttackBehaviorGroup::AttackGroupItem* AttackBehaviorGroup::Choose() const {
    if (CanChooseNew()) return ChooseByChance();
    if (AttackGroupItem* follower = ChooseFollower()) return follower;
    return InTurn ? ChooseNext() : ChooseByChance();
}

BehaviorResult AttackBehaviorGroup::Update() {
    if (!IsReady()) return BehaviorResult::Continue;
    AttackGroupItem* chosen = Choose();
    if (!chosen) return BehaviorResult::Continue;
    // One new item chosen clears the mark from all, so several enabled together give just one
    // attack precedence.
    if (chosen->isNew)
        for (AttackGroupItem* item : AttackBehaviors) item->isNew = false;
    // Must come before m_lastItem changes, as it compares the choice with the one before.
    m_repeats = AreAlike(chosen, m_lastItem) ? m_repeats + 1 : 1;
    m_lastItem = chosen;
    m_currentBehavior = chosen->Behavior;
    const BehaviorResult result = m_currentBehavior->Update();
    const bool goesOn = result == BehaviorResult::RunContinuous || result == BehaviorResult::RunContinuousInClass;
    // A group inside this one announces its own choice in its own Update; without this check the
    // attack would be announced twice.
    if (!goesOn || !IsOfBoss() || Is<AttackBehaviorGroup>(m_currentBehavior.Get())) return result;
    Announce(m_aiActor, chosen->Sign, chosen->KindOfAttack());
    s_announces.Tell(m_aiActor, chosen->Sign, chosen->KindOfAttack());
    return result;
}

ContinuousBehaviorResult AttackBehaviorGroup::ContinuousUpdate() {
    return m_currentBehavior ? m_currentBehavior->ContinuousUpdate() : ContinuousBehaviorResult::Finished;
}

void AttackBehaviorGroup::EndContinuousUpdate() {
    // The member is emptied before the call, so that whatever asks during it finds no current
    // attack, while the local reference keeps the behaviour alive to its end.
    if (Ref<AttackBehaviorBase> ended = std::exchange(m_currentBehavior, nullptr)) ended->EndContinuousUpdate();
}

bool AttackBehaviorGroup::OverrideOtherBehaviors() {
    return IsAny([](AttackBehaviorBase* member) { return member->OverrideOtherBehaviors(); });
}

bool AttackBehaviorGroup::UpdateEveryFrame() const {
    return m_currentBehavior && m_currentBehavior->UpdateEveryFrame();
}

bool AttackBehaviorGroup::IsOverridable() const { return !m_currentBehavior || m_currentBehavior->IsOverridable(); }

// --- Attacks that come later ---

void AttackBehaviorGroup::Enable(const BehaviorSpeculator& speculator, const std::string& nickName) {
    for (const Ref<AttackBehaviorBase>& attack : speculator.AttackBehaviors)
        if (const auto* group = As<AttackBehaviorGroup>(attack.Get())) group->Enable(nickName);
}

// Descends into nested groups whether or not the outer name matches. The mark counts within the
// group that holds the item; the outer item keeps its own weight and mark.
void AttackBehaviorGroup::Enable(const std::string& nickName) const {
    for (AttackGroupItem* item : AttackBehaviors) {
        if (item->NickName == nickName) {
            item->Probability = 1;
            item->isNew = true;
        }
        if (const auto* nested = As<AttackBehaviorGroup>(item->Behavior.Get())) nested->Enable(nickName);
    }
}
