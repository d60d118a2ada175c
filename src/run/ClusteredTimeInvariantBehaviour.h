#pragma once
#include "core/OrvikBehaviour.h"

// Goes on while the game's time is slowed or stopped, as a TimeInvariantBehaviour does, for numerous objects: the game
// manager updates them all in one walk.
class ClusteredTimeInvariantBehaviour : public OrvikBehaviour {
public:
    void DoUpdate(float realDeltaTime);
    virtual void InvariantUpdate(float realDeltaTime) {}

    // Overriding methods call these.
    void WhenCreated() override;
    void WhenDestroyed() override;

protected:
    float m_deltaTime = 0;
};
