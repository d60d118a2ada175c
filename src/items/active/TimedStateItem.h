#pragma once
#include "items/active/PlayerItem.h"

// An active item that changes its user for some seconds. It doesn't matter to the routine, which runs on the user,
// whether the item was used up or dropped meanwhile: derived classes say what ends the state early.
class TimedStateItem : public PlayerItem {
protected:
    virtual float StateLength() const = 0;
    virtual void BeginState(PlayerController* user) = 0;
    // Each frame, against whatever else would end it.
    virtual void KeepState(PlayerController* user) {}
    virtual void EndState(PlayerController* user) = 0;
    // For KeepState: players see how long a boost lasts.
    void GiveOffSparks(const PlayerController* user) const;
    // That the state lasts by.
    virtual float FrameTime() const;

    void DoEffect(PlayerController* user) override;
    // Nothing happens when it has ended already.
    void EndStateNow();

private:
    static FreeRoutine HandleDuration(Ref<TimedStateItem> item);
    void Finish();

    Ref<PlayerController> m_stateUser;
    Ref<RunningRoutine> m_stateRoutine;
};
