#pragma once
#include "core/OrvikTime.h"

// What is done in each frame of some seconds. It may ask for the part of them that has passed and for the time itself,
// [&](float part, float elapsed), and ends them early by returning false.
class EachFrameOf {
public:
    template <class Action>
    EachFrameOf(Action action)
        : m_action([action]([[maybe_unused]] float part, [[maybe_unused]] float elapsed) mutable {
              if constexpr (std::is_invocable_v<Action&, float, float>)
                  return GoesOn(action, part, elapsed);
              else if constexpr (std::is_invocable_v<Action&, float>)
                  return GoesOn(action, part);
              else
                  return GoesOn(action);
          }) {}
    bool operator()(float part, float elapsed) const { return m_action(part, elapsed); }

private:
    template <class Action, class... Time>
    static bool GoesOn(Action& action, Time... time) {
        if constexpr (std::is_void_v<std::invoke_result_t<Action&, Time...>>)
            return action(time...), true;
        else
            return static_cast<bool>(action(time...));
    }

    std::function<bool(float part, float elapsed)> m_action;
};

// The time that has passed since the last frame.
using FrameClock = std::function<float()>;
float InvariantTime();  // goes on while the game stands still

// Changes something over some seconds:
//     co_await Over(kFadeTime, [&](float part) { light->intensity = 1 - part; });
// The first frame's time counts already, so the last call gets 1; whoever awaits this goes on a frame later.
Routine Over(float seconds, EachFrameOf action);
Routine Over(float seconds, FrameClock clock, EachFrameOf action);

// Does something as long as some seconds last. The first call gets 0, and whoever awaits this goes on in the frame in
// which they end, in place of the last call.
Routine During(float seconds, EachFrameOf action);
Routine During(float seconds, FrameClock clock, EachFrameOf action);

// Let some seconds pass.
Routine GameSeconds(float seconds);
Routine InvariantSeconds(float seconds);
