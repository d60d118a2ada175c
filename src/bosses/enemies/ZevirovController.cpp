/*
 * Splits a fight into three stages by holding the health at a floor. Each frame sets the floor
 * from m_share, and health that comes within half a point of it starts DestroyHead. That routine
 * stops the enemy, plays the loss, counts the head off, makes the next attack the only choice and
 * lowers m_share, or calls Die after the last head. m_isTransitioning keeps a second routine from
 * starting while the health still rests on the floor.
 */
#include "actors/AIActor.h"
#include "actors/AIAnimator.h"
#include "actors/HealthHaver.h"
#include "actors/KnockbackDoer.h"
#include "ai/AttackBehaviorGroup.h"
#include "ai/BehaviorSpeculator.h"
#include "dungeon/rooms/RoomHandler.h"
#include "engine/math/Mathf.h"
#include "physics/PixelCollider.h"
#include "physics/SpeculativeRigidbody.h"

// Has three heads, and loses one at each third of its health. Each number of heads has its own attack.
class ZevirovController : public OrvikBehaviour {
public:
    void EachFrame() override {
        constexpr float kMargin = 0.5f;
        const float threshold = Threshold();
        healthHaver()->minimumHealth = threshold;
        if (!m_isTransitioning && healthHaver()->GetCurrentHealth() <= threshold + kMargin) StartRoutine(DestroyHead());
    }
    void WhenDisabled() override { m_isTransitioning = false; }  // out of sight the routine ends, and begins anew

private:
    // The health at which it loses the next head. Whoever becomes jammed has more.
    float Threshold() const {
        // A maximum of 100 gives floors of 67, 33 and 1. The last comes from the max, as a floor
        // of 0 would let it die before DestroyHead has run for the last head.
        return std::max(1.0f, static_cast<float>(Mathf::RoundToInt(m_share * healthHaver()->GetMaxHealth())));
    }

    Routine DestroyHead() {
        static const std::string kReason = "ZevirovController";
        m_isTransitioning = true;
        aiActor()->RemoveEffect("freeze");
        if (behaviorSpeculator()->IsStunned()) behaviorSpeculator()->EndStun();
        aiActor()->ClearPath();
        knockbackDoer()->SetImmobile(true, kReason);
        behaviorSpeculator()->InterruptAndDisable();

        const std::string animation = std::to_string(m_headsLeft + 1) + "_die";
        aiAnimator()->PlayUntilCancelled(animation);
        aiAnimator()->PlayVfx("bottom_die");
        ShowHeads();
        while (aiAnimator()->IsPlaying(animation) && aiAnimator()->CurrentClipProgress() < 1) co_await NextFrame();
        aiAnimator()->EndAnimationIf(animation);
        knockbackDoer()->SetImmobile(false, kReason);
        // The freeze was lifted above, but it may have been frozen again during the wait; then its
        // behaviours aren't switched on here.
        if (!aiActor()->IsFrozen) behaviorSpeculator()->SetEnabled(true);

        // Nothing waits from here on, so the count, the attack and the share change together. A
        // routine cut off earlier leaves all three as they were and can run again from the top.
        --m_headsLeft;
        ChooseAttack();
        if (m_headsLeft == 2)
            m_share = 0.333f;
        else if (m_headsLeft == 1)
            m_share = 0;
        else
            Die();
        m_isTransitioning = false;
    }

    void ShowHeads() {
        const std::string heads = std::to_string(m_headsLeft);
        aiAnimator()->IdleAnimation->Prefix = heads + "_idle";
        if (!aiAnimator()->OtherAnimations.empty()) aiAnimator()->OtherAnimations[0].anim->Prefix = heads + "_attack";
        specRigidbody()->PixelColliders.at(1)->SpecifyBagelFrame =
            m_headsLeft >= 2 ? "zevirov_" + heads + "_idle_001" : "zevirov_1_die_001";
        specRigidbody()->ForceRegenerate();
    }

    void ChooseAttack() {
        const AttackBehaviorGroup* attacks = behaviorSpeculator()->AttackBehaviorGroup();
        // Two heads pick index 1 and one head picks 2; the other attacks get no chance.
        for (int i = 0; attacks && i < attacks->Count(); ++i)
            attacks->AttackBehaviors[i]->Probability = i == 3 - m_headsLeft ? 1 : 0;
    }

    void Die() {
        constexpr float kDamage = 10;
        aiActor()->parentRoom->DeregisterEnemy(aiActor(), false);
        aiActor()->IgnoreForRoomClear = true;
        // The floor has to go first, or the damage would stop at 1.
        healthHaver()->minimumHealth = 0;
        healthHaver()->ApplyDamage(kDamage, {}, "death");
        // Keeps EachFrame from putting the floor back to 1.
        SetEnabled(false);
    }

    int m_headsLeft = 3;
    float m_share = 0.666f;
    bool m_isTransitioning = false;
};
CLASS(ZevirovController, OrvikBehaviour);
