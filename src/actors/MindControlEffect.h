#pragma once
#include "core/OrvikBehaviour.h"

class AttackBehaviorBase;
class NonActor;
class PlayerController;
class TombrelActions;

// On an enemy: lets a player steer it, with a cable between them. It walks as he does, aims where he aims, and attacks
// once for each press of his trigger. Set the owner right after adding it.
class MindControlEffect : public OrvikBehaviour {
public:
    Ref<PlayerController> owner;

    void WhenStarted() override;
    void EachFrame() override;
    void WhenDestroyed() override;

private:
    void CreateFakeTarget();
    void AimEnemy();
    void GateAttacks(const TombrelActions& actions);
    void TakeOverBehaviors();
    static void AdjustAttack(AttackBehaviorBase* attack);

    bool m_attackedThisCycle = true;
    Ref<NonActor> m_fakeActor;  // stands where the owner aims
};
