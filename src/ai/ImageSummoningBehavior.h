#pragma once
#include "ai/LongAttack.h"

// The base of attacks in which a creature stands still, plays an animation and brings forth copies of itself.
class ImageSummoningBehavior : public LongAttack {
public:
    std::string Anim;

    void BeginAttack() override;
    void EndContinuousUpdate() override;

    // The step with which the summoning begins. It tells the peer, and stands still.
    virtual void UseSkill() = 0;

protected:
    void StandStill();
    bool IsSummoning() const { return m_isSummoning; }
    void EndSummoning() { m_isSummoning = false; }
    // Where the creature is. Null on the other peer, who gets the host's, and when it has no template.
    AIActor* SpawnCopy() const;

private:
    bool m_isSummoning = false;  // no copy is there yet
};
