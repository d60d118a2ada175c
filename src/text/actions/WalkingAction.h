#pragma once
#include "text/actions/NpcAction.h"

// Moves a character along its current path.
class WalkingAction : public NpcAction {
public:
    // It stands still while something else goes on, as a talk.
    void OnExit() override;

protected:
    void BeginWalk();
    void Walk();
    // Puts it somewhere at once, for want of a way; players who stand there aren't pushed.
    void PlaceAt(Vector2 position);

private:
    Vector2 m_lastPosition;
};
