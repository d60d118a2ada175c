/*
 * Advances the game's clocks once per BeginFrame, by measured time or by fixed steps from Cadence.
 * Only the game clock feels the time scale: a frame of 0.02 seconds at scale 0.5 adds 0.02 to the
 * unscaled time and 0.01 to the game time.
 */
#include "engine/scene/Time.h"

#include <chrono>

#include "engine/scene/Cadence.h"

double Time::s_gameTime, Time::s_unscaledTime, Time::s_levelLoadTime, Time::s_lastFrameStart;
float Time::s_deltaTime, Time::s_unscaledDeltaTime, Time::s_timeScale = 1;
int Time::s_frameCount, Time::s_targetFrameRate = 60;
bool Time::s_isFixed;

double Time::SecondsSinceStart() {
    if (s_isFixed) return s_unscaledTime;
    using Clock = std::chrono::steady_clock;
    static const Clock::time_point start = Clock::now();
    return std::chrono::duration<double>(Clock::now() - start).count();
}

void Time::BeginFrame() {
    double now = SecondsSinceStart();
    s_unscaledDeltaTime = s_isFixed ? Cadence::BeginFrame() : static_cast<float>(now - s_lastFrameStart);
    s_lastFrameStart = now;
    s_deltaTime = s_unscaledDeltaTime * s_timeScale;
    s_unscaledTime += s_unscaledDeltaTime;
    s_gameTime += s_deltaTime;
    ++s_frameCount;
}

void Time::Reset() {
    s_gameTime = s_unscaledTime = s_levelLoadTime = 0;
    s_deltaTime = s_unscaledDeltaTime = 0;
    // The steady clock does not restart, so the next frame is measured from here.
    s_lastFrameStart = SecondsSinceStart();
    s_timeScale = 1;
    s_frameCount = 0;
}
