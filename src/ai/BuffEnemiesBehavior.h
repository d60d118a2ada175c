#pragma once
#include "ai/BasicAttackBehavior.h"

class AIActorBuffEffect;

// Strengthens other enemies of the room for as long as it can.
class BuffEnemiesBehavior : public BasicAttackBehavior {
public:
    float SearchInterval = 1;
    float EnemiesToBuff = 1;  // rounded up
    bool UsesBuffEffect = true;
    Ref<AIActorBuffEffect> buffEffect;
    bool JamEnemies = false;
    Ref<GameObject> SmallJamEffect;
    Ref<GameObject> LargeJamEffect;
    std::string BuffAnimation;
    std::string BuffVfx;

    void Start() override;
    void Upkeep() override;
    BehaviorResult Update() override;
    ContinuousBehaviorResult ContinuousUpdate() override;
    void EndContinuousUpdate() override;
    void OnActorPreDeath() override;

    // The steps of an attack that the other peer repeats by their names.
    void UseSkill();   // begins
    void UseSkill2();  // looks for enemies
    void UseSkill3();  // forgets the dead
    void UseSkill4();  // takes others in their place

protected:
    virtual void BuffEnemy(AIActor* enemy);
    virtual void UnbuffEnemy(AIActor* enemy);
    bool IsGoodBuffTarget(const AIActor* enemy) const;

    std::vector<Ref<AIActor>> m_buffedEnemies;
    float m_searchTimer = 0;

private:
    void FindCandidates() const;
    std::vector<AIActor*> ChooseEnemies() const;

    static inline std::vector<Ref<AIActor>> s_activeEnemies;
};
