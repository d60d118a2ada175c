#pragma once
#include "guikit/qvEventArgs.h"

ENUM(qvGestureState, None = 0, Possible = 1, Began = 2, Changed = 3, Ended = 4, Cancelled = 5, Failed = 6);

template <class Gesture>
using qvGestureEventHandler = void(Gesture* gesture);

// Recognises a gesture on the control of its object, from the events that the control signals. It tells of it by its
// own event, and by a method of that name on the components of the object: "OnTapGesture".
class qvGestureBase : public Component {
public:
    Ref<qvControl> control;
    qvGestureState State = qvGestureState::None;
    Vector2 StartPosition;
    Vector2 CurrentPosition;
    float StartTime = 0;  // in real time

    qvControl* Control();
    // What the player does to a control that has gone is no gesture when it is back.
    void WhenDisabled() override { State = qvGestureState::None; }

protected:
    void Begin(Vector2 position);
    float TimeSinceStart() const;
    float DistanceFromStart(Vector2 position) const { return Vector2::Distance(position, StartPosition); }
    bool IsUnderWay() const { return State == qvGestureState::Began || State == qvGestureState::Changed; }
    static Vector2 getCenter(const std::vector<qvTouchInfo>& touches);

    template <class Gesture>
    void Announce(qvGestureState state, Event<void(Gesture*)>& event, const char* method) {
        State = state;
        event(static_cast<Gesture*>(this));
        Signal(method);
    }

private:
    void Signal(const char* method);
};
