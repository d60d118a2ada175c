#pragma once
#include "core/OrvikTime.h"

// What is done in each frame of some seconds: called with the part of them that has passed, or without. It ends them
// early by returning false.
class EachFrameOf {
public:
    template <class Action>
    EachFrameOf(Action action) {
        if constexpr (!std::is_invocable_v<Action, float>)
            m_action = [action]([[maybe_unused]] float part) mutable { return GoesOn(action); };
        else
            m_action = [action](float part) mutable { return GoesOn(action, part); };
    }
    bool operator()(float part) const { return m_action(part); }

private:
    template <class Action, class... Part>
    static bool GoesOn(Action& action, Part... part) {
        if constexpr (std::is_void_v<std::invoke_result_t<Action&, Part...>>)
            return action(part...), true;
        else
            return action(part...);
    }

    std::function<bool(float part)> m_action;
};

// The time that has passed since the last frame.
using FrameClock = std::function<float()>;

// Changes something over some seconds:
//     co_await Over(kFadeTime, [&](float part) { light->intensity = 1 - part; });
// The first frame's time counts already, so the last call gets 1; whoever awaits this goes on a frame later.
Routine Over(float seconds, EachFrameOf action, FrameClock clock = &OrvikTime::DeltaTime);

// Does something as long as some seconds last. The first call gets 0, and whoever awaits this goes on in the frame in
// which they end, in place of the last call.
Routine During(float seconds, EachFrameOf action, FrameClock clock = &OrvikTime::DeltaTime);

// Lets some seconds pass by the game's clock.
Routine GameSeconds(float seconds);
