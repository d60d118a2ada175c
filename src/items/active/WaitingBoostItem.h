#pragma once
#include "items/PassiveItem.h"

// The base of items that now and then make their holder stronger until that was of use. Meanwhile his outline glows.
class WaitingBoostItem : public PassiveItem {
public:
    Ref<GameObject> OverheadVFX;

    // Begins a boost, which counts from the end of the roll that is under way.
    void ForceTrigger(PlayerController* target);

protected:
    virtual Color GlowColor() const = 0;
    virtual Ref<StatModifier> CreateBoost() const = 0;
    // Seconds that it waits.
    virtual float BoostDuration() const { return std::numeric_limits<float>::infinity(); }
    virtual void WhenBoosted() {}

    bool IsBoosting() const { return m_boosts > 0; }

    bool m_hasUsedBoost = false;

private:
    static FreeRoutine HandleDamageBoost(Ref<WaitingBoostItem> item, Ref<PlayerController> target);
    void EnableVFX(PlayerController* target);
    void DisableVFX(PlayerController* target);

    int m_boosts = 0;  // that go on; the first one begins the glow, the last one ends it
    Ref<GameObject> m_instanceVFX;
};
