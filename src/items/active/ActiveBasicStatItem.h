#pragma once
#include "items/active/TimedStateItem.h"

// Changes stats for some seconds, as long as it stays selected.
class ActiveBasicStatItem : public TimedStateItem {
public:
    float duration = 5;
    std::vector<Ref<StatModifier>> modifiers;

    void OnItemSwitched(PlayerController* user) override;

protected:
    void DoEffect(PlayerController* user) override;
    float StateLength() const override { return duration; }
    // The stats ask whether it is active.
    void BeginState(PlayerController* user) override;
    void KeepState(PlayerController* user) override { GiveOffSparks(user); }
    void EndState(PlayerController* user) override;
};
