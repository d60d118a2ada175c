#pragma once
#include "core/OrvikBehaviour.h"

ENUM(ZezizIduvControllerState, Intro = 0, LockCamera = 1, Dead = 2);

// The wall that comes down the room and drives the players before it.
class ZezizIduvController : public OrvikBehaviour {
public:
    using State = ZezizIduvControllerState;

    Vector2 CameraPos;

    bool IsCameraLocked() const { return m_state == State::LockCamera; }
    void ModifyCamera(bool value);

    void WhenStarted() override;
    void EachFrame() override;
    void WhenDestroyed() override;

private:
    State m_state = State::Intro;
};
