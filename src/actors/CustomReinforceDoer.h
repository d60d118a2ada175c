#pragma once
#include "core/OrvikBehaviour.h"

// How a special enemy arrives as a reinforcement, in place of the usual fall. The enemy starts it, waits until it is
// finished, and lets it clean up.
class CustomReinforceDoer : public OrvikBehaviour {
public:
    virtual void StartIntro() {}
    virtual bool IsFinished() const { return true; }
    virtual void OnCleanup() {}

protected:
    // In real seconds.
    static Routine TimeInvariantWait(float duration);
};
