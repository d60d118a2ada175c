#pragma once
#include "ai/AttackSign.h"
#include "ai/CompositeAttackBehavior.h"
#include "ai/IAttackBehaviorGroup.h"

class BehaviorSpeculator;

class AttackBehaviorGroupAttackGroupItem : public Object {
public:
    std::string NickName;
    float Probability = 1;       // its weight among the others
    std::string Sign = "glint";  // the effect with which a boss announces it
    // As one hears it then. Only patterns that strike or rush say so themselves: of all else the class tells.
    AttackKind Kind = AttackKind::None;
    std::string Next;  // the nickname of the one that follows, if it is ready by then
    Ref<AttackBehaviorBase> Behavior;
    bool isNew = false;  // enabled since the last attack: one of those comes before all others

    AttackKind KindOfAttack() const { return Kind == AttackKind::None ? AttackSign::KindOf(*Behavior) : Kind; }
};

// Of several attacks, one at a time: chosen among those that are ready, by chance or in turn.
class AttackBehaviorGroup : public CompositeAttackBehavior, public IAttackBehaviorGroup {
public:
    using AttackGroupItem = AttackBehaviorGroupAttackGroupItem;

    bool ShareCooldowns = false;  // ready only when all are
    bool InTurn = false;
    std::vector<Ref<AttackGroupItem>> AttackBehaviors;

    // Gives those of this name their chance, also in groups within groups. One sees soon what has changed.
    static void Enable(const BehaviorSpeculator& speculator, const std::string& nickName);

    AttackBehaviorBase* CurrentBehavior() const { return m_currentBehavior; }
    int Count() const override { return static_cast<int>(AttackBehaviors.size()); }
    AttackBehaviorBase* GetAttackBehavior(int index) const override { return AttackBehaviors[index]->Behavior; }

    void Start() override;
    bool OverrideOtherBehaviors() override;
    BehaviorResult Update() override;
    ContinuousBehaviorResult ContinuousUpdate() override;
    void EndContinuousUpdate() override;
    bool UpdateEveryFrame() const override;
    bool IsOverridable() const override;
    bool IsReady() override;

private:
    void Enable(const std::string& nickName) const;
    bool IsOfBoss() const;
    bool IsStale(const AttackGroupItem* item) const;
    bool CanChooseNew() const;
    AttackGroupItem* ChooseByChance() const;
    AttackGroupItem* ChooseNext() const;
    AttackGroupItem* ChooseFollower() const;
    AttackGroupItem* Choose() const;

    Ref<AttackBehaviorBase> m_currentBehavior;
    Ref<AttackGroupItem> m_lastItem;
    int m_repeats = 0;  // of what is alike, without another in between
};
