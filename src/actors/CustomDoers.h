#pragma once
#include "core/OrvikBehaviour.h"

// How a special enemy does something in a way of its own. The enemy starts it, waits until it is finished, and lets it
// clean up.
class CustomDoer : public OrvikBehaviour {
public:
    virtual void StartIntro() {}
    virtual bool IsFinished() const { return true; }
    virtual void OnCleanup() {}

protected:
    // In real seconds.
    static Routine TimeInvariantWait(float duration);
};

// It begins to fight, in place of the usual awakening.
class CustomEngageDoer : public CustomDoer {};

// It arrives as a reinforcement, in place of the usual fall.
class CustomReinforceDoer : public CustomDoer {};
