/*
 * Feeds a BehaviorSpeculator with behaviours that write their calls into one shared diary, and
 * compares that text with what is expected. A test fills the speculator's lists by class, and
 * Decide empties the diary, lets frames pass and returns what was written. The order of the
 * letters thus shows who was asked, who was skipped and who ran on or was ended.
 */
#include "ai/BehaviorSpeculator.h"

#include <gmock/gmock.h>

#include "../TestMain.h"
#include "actors/AIActor.h"
#include "actors/AIShooter.h"
#include "actors/HealthHaver.h"
#include "ai/AttackBehaviorGroup.h"
#include "ai/BasicAttackBehavior.h"
#include "ai/SequentialAttackBehaviorGroup.h"
#include "ai/SimultaneousAttackBehaviorGroup.h"
#include "core/TimeInvariantBehaviour.h"

namespace {
// One string for all behaviours, since their order among each other is what counts. It outlives a
// test, so the fixture clears it.
std::string s_diary;

// Writes down when it decides (its letter), runs on (small) and ends (with a point), and does as it is told.
template <class Base>
class Told : public Base {
public:
    char letter = 'a';
    BehaviorResult answer = BehaviorResult::Continue;
    // The finishing step is counted too. With 2, a whole run reads "Aaaa.": the decision, two
    // steps, and "a." for the end.
    int runs = 2;  // how often it runs on
    bool overrides = false;

    BehaviorResult Update() override {
        s_diary += static_cast<char>(letter - 'a' + 'A');
        m_runs = 0;
        return answer;
    }
    ContinuousBehaviorResult ContinuousUpdate() override {
        s_diary += letter;
        return ++m_runs < runs ? ContinuousBehaviorResult::Continue : ContinuousBehaviorResult::Finished;
    }
    void EndContinuousUpdate() override { s_diary += Format("{0}.", letter); }
    bool OverrideOtherBehaviors() override { return overrides; }

private:
    int m_runs = 0;
};

class ToldOverride : public Told<OverrideBehaviorBase> {};
class ToldTarget : public Told<TargetBehaviorBase> {};
class ToldAttack : public Told<BasicAttackBehavior> {
public:
    ContinuousBehaviorResult ContinuousUpdate() override {
        ContinuousBehaviorResult result = Told::ContinuousUpdate();
        // The cooldown starts only with the step that finishes, so an attack that is interrupted
        // before sets none.
        if (result == ContinuousBehaviorResult::Finished) UpdateCooldowns();
        return result;
    }
};
class ToldOther : public Told<BehaviorBase> {};
CLASS(ToldOverride, OverrideBehaviorBase);
CLASS(ToldTarget, TargetBehaviorBase);
CLASS(ToldAttack, BasicAttackBehavior);
CLASS(ToldOther, BehaviorBase);
}  // namespace

class BehaviorSpeculatorTest : public testing::Test {
protected:
    BehaviorSpeculatorTest() {
        GameObject::Create("Clock")->AddComponent<EarlyUpdater>();
        s_diary.clear();
    }
    template <class T>
    static Ref<T> Behavior(char letter, BehaviorResult answer = BehaviorResult::Continue) {
        Ref<T> behavior = New<T>();
        behavior->letter = letter;
        behavior->answer = answer;
        return behavior;
    }
    static Ref<ToldAttack> Attack(char letter, BehaviorResult answer = BehaviorResult::RunContinuous) {
        return Behavior<ToldAttack>(letter, answer);
    }
    // What happens in so many decisions.
    std::string Decide(int count) {
        s_diary.clear();
        // A tenth of a second is six frames, but the first test finds nothing written after the
        // sixth, so seven are counted for a decision.
        RunFrames(7 * count);
        return s_diary;
    }

    BehaviorSpeculator* speculator = GameObject::Create("Mind")->AddComponent<BehaviorSpeculator>();
};

TEST_F(BehaviorSpeculatorTest, DecidesEveryTenthOfASecondInTheOrderOfClasses) {
    speculator->OtherBehaviors = {Behavior<ToldOther>('o')};
    speculator->AttackBehaviors = {Behavior<ToldAttack>('a'), Behavior<ToldAttack>('b')};
    speculator->TargetBehaviors = {Behavior<ToldTarget>('t')};
    speculator->OverrideBehaviors = {Behavior<ToldOverride>('v')};
    RunFrames(6);
    EXPECT_EQ(s_diary, "");
    RunFrames(3);
    EXPECT_EQ(s_diary, "VTABO");
    // An attack cooldown silences only the attacks, while the global one below silences the whole
    // speculator.
    speculator->SetAttackCooldown(10);
    EXPECT_EQ(Decide(1), "VTO");
    speculator->SetGlobalCooldown(10);
    EXPECT_EQ(Decide(1), "");
}

TEST_F(BehaviorSpeculatorTest, BehavioursRunOn) {
    struct Case {
        BehaviorResult answer;
        std::string expected;
    };
    auto attack = Attack('a');
    speculator->TargetBehaviors = {Behavior<ToldTarget>('t')};
    speculator->AttackBehaviors = {attack, Attack('b', BehaviorResult::Continue)};
    speculator->OtherBehaviors = {Behavior<ToldOther>('o')};
    // This lead moves the decisions away from the last frame of each stretch that Decide runs.
    RunFrames(2);
    // Three decisions for each answer. RunContinuousInClass gives "TAO", "TaO" and "Taa.O": the
    // attack holds back b, but the other classes go on. RunContinuous gives "TA", "a" and "aa.",
    // so nobody else is asked until it ends. In both cases the run is over by the third decision,
    // and the next answer starts afresh.
    for (const auto& [answer, expected] : std::initializer_list<Case>{
             {BehaviorResult::Continue, "TABOTABOTABO"},
             {BehaviorResult::SkipRemainingClassBehaviors, "TAOTAOTAO"},
             {BehaviorResult::SkipAllRemainingBehaviors, "TATATA"},
             {BehaviorResult::RunContinuousInClass, "TAOTaOTaa.O"},
             {BehaviorResult::RunContinuous, "TAaaa."},
         }) {
        attack->answer = answer;
        EXPECT_EQ(Decide(3), expected) << ToText(answer);
    }
}

TEST_F(BehaviorSpeculatorTest, OthersInterruptWhatRunsOn) {
    auto attack = Attack('a');
    // Long enough that it can't finish by itself within this test.
    attack->runs = 100;
    auto panic = Behavior<ToldOverride>('p');
    speculator->OverrideBehaviors = {panic};
    speculator->AttackBehaviors = {attack};
    // While the attack runs, the override behaviour isn't asked to decide, so there is only one P.
    EXPECT_EQ(Decide(3), "PAaa");
    panic->overrides = true;
    // The running attack is ended first, and then the same decision asks both anew.
    EXPECT_EQ(Decide(1), "a.PA");
    speculator->Interrupt();
    EXPECT_TRUE(s_diary.ends_with("a."));
}

TEST_F(BehaviorSpeculatorTest, StunsAndGroupCooldownsOnlyGrow) {
    speculator->OtherBehaviors = {Behavior<ToldOther>('o')};
    speculator->Stun(0);
    EXPECT_FALSE(speculator->IsStunned());
    speculator->Stun(0.5f);
    // The shorter stun must not cut the longer one: after 21 frames, about 0.35 seconds, nothing
    // has been decided yet.
    speculator->Stun(0.1f);
    EXPECT_EQ(Decide(3), "");
    EXPECT_TRUE(speculator->IsStunned());
    speculator->EndStun();
    EXPECT_EQ(Decide(1), "O");
    speculator->ImmuneToStun = true;
    speculator->Stun(1);
    EXPECT_FALSE(speculator->IsStunned());

    speculator->SetGroupCooldown("guns", 2);
    speculator->SetGroupCooldown("guns", 1);
    RunFrames(60);
    // One of the two seconds has passed. Had the second call replaced the first, nothing would be
    // left.
    EXPECT_NEAR(speculator->GetGroupCooldownTimer("guns"), 1, 0.02f);
}

TEST_F(BehaviorSpeculatorTest, NewBehavioursBeginWhenTheListsAreRefreshed) {
    speculator->OtherBehaviors = {Behavior<ToldOther>('o')};
    EXPECT_EQ(Decide(1), "O");
    speculator->OtherBehaviors.insert(speculator->OtherBehaviors.begin(), Behavior<ToldOther>('n'));
    speculator->RefreshBehaviors();
    EXPECT_EQ(Decide(1), "NO");
}

TEST_F(BehaviorSpeculatorTest, GroupsChooseByWeight) {
    Ref<AttackBehaviorGroup> group = New<AttackBehaviorGroup>();
    // Weights 1 and 3 make b's share 3 / 4 = 0.75, and weight 0 is never drawn. The letters come
    // from the count before the item is added. Since each attack answers Continue, every decision
    // writes one capital.
    for (float weight : {1, 3, 0}) {
        auto item = New<AttackBehaviorGroup::AttackGroupItem>();
        item->Probability = weight;
        item->NickName = std::string(1, static_cast<char>('a' + group->Count()));
        item->Behavior = Attack(item->NickName[0], BehaviorResult::Continue);
        group->AttackBehaviors.push_back(item);
    }
    speculator->AttackBehaviors = {group};
    std::string diary = Decide(400);
    EXPECT_NEAR(std::ranges::count(diary, 'B') / 400.0f, 0.75f, 0.08f);
    EXPECT_EQ(std::ranges::count(diary, 'C'), 0);
    group->AttackBehaviors[1]->Probability = 1000;
    AttackBehaviorGroup::Enable(*speculator, "c");
    // The enabled item comes first despite b's weight of 1000, and after that the weights decide
    // again.
    EXPECT_EQ(Decide(4), "CBBB") << "what is new is seen at once";
    group->AttackBehaviors[1]->Next = "a";
    // The last choice above was b, so a has to follow; from a the weights lead back to b.
    EXPECT_EQ(Decide(4), "ABAB") << "one names the one that follows";
}

TEST_F(BehaviorSpeculatorTest, SequencesPauseBetweenTheirSteps) {
    Ref<SequentialAttackBehaviorGroup> group = New<SequentialAttackBehaviorGroup>();
    group->AttackBehaviors = {Attack('a'), Attack('b'), Attack('c', BehaviorResult::Continue)};
    // The pause after a is 0.3 seconds and after b none. These stand in for the steps' own
    // cooldown of 10, with which b couldn't come within the next six decisions.
    group->OverrideCooldowns = {0.3f, 0};
    for (AttackBehaviorBase* attack : group->AttackBehaviors) static_cast<ToldAttack*>(attack)->Cooldown = 10;
    speculator->AttackBehaviors = {group};
    EXPECT_EQ(Decide(3), "Aaaa.");
    EXPECT_EQ(Decide(6), "Bbbb.Cc.");
    EXPECT_EQ(Decide(3), "");
}

TEST_F(BehaviorSpeculatorTest, SimultaneousAttacksEndOnTheirOwn) {
    Ref<SimultaneousAttackBehaviorGroup> group = New<SimultaneousAttackBehaviorGroup>();
    auto quick = Attack('a'), slow = Attack('b');
    slow->runs = 4;
    quick->Cooldown = slow->Cooldown = 10;
    group->AttackBehaviors = {quick, slow};
    speculator->AttackBehaviors = {group};
    // By decision this is "AB", "ab", "aa.b", "b" and "bb.": the quick one ends in the third while
    // the slow one goes on alone. The sixth stays empty, as both have a cooldown of 10.
    EXPECT_EQ(Decide(6), "ABabaa.bbbb.");
}
