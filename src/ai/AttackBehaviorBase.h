#pragma once
#include <source_location>

#include "ai/BehaviorBase.h"

// A behaviour that attacks. In online co-op the host alone decides; the other peer repeats the steps of an attack,
// which it finds by the attack's class, its nickname in a group, and a text that tells like attacks apart.
class AttackBehaviorBase : public BehaviorBase {
public:
    std::string groupNickname;
    virtual std::string AdditionalContrastParameter() const { return {}; }

    virtual bool IsReady() = 0;
    // The distance to which the creature should close in to use this attack now, and the largest at which it can.
    // Negative for none.
    virtual float GetMinReadyRange() = 0;
    virtual float GetMaxRange() = 0;

    // Tells the other peer. Those who don't call it end there without a word.
    void EndContinuousUpdate() override;

protected:
    // The methods that the other peer repeats begin with this.
    void TellPeer(std::source_location step = std::source_location::current()) const;
};
