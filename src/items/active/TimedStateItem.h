#pragma once
#include "items/active/PlayerItem.h"

// An active item that changes its user for some seconds. The state ends with the item, however that leaves him, unless
// it was used up by it.
class TimedStateItem : public PlayerItem {
public:
    void WhenDestroyed() override;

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
    void OnPreDrop(PlayerController* user) override;
    // Nothing happens when it has ended already.
    void EndStateNow();

private:
    static FreeRoutine HandleDuration(Ref<TimedStateItem> item);
    void Finish();

    Ref<PlayerController> m_stateUser;
    Ref<RunningRoutine> m_stateRoutine;
};
