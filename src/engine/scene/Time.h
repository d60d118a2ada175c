#pragma once

// Every clock of the game. With fixed steps each frame advances all of them, real time included, by as much as Cadence
// says.
class Time {
public:
    // Of this frame, in seconds: times the time scale, and not.
    static float DeltaTime() { return s_deltaTime; }
    static float UnscaledDeltaTime() { return s_unscaledDeltaTime; }
    // Sums of the two since the start.
    static float GameTime() { return static_cast<float>(s_gameTime); }
    static float UnscaledTime() { return static_cast<float>(s_unscaledTime); }
    // Goes on within a frame, unless steps are fixed.
    static double SecondsSinceStart();
    static float TimeSinceLevelLoad() { return static_cast<float>(s_gameTime - s_levelLoadTime); }
    static int FrameCount() { return s_frameCount; }

    static float TimeScale() { return s_timeScale; }
    static void SetTimeScale(float scale) { s_timeScale = scale; }
    // 0 for as fast as the display shows them.
    static int TargetFrameRate() { return s_targetFrameRate; }
    static void SetTargetFrameRate(int rate) { s_targetFrameRate = rate; }

    static void UseFixedSteps(bool isFixed) { s_isFixed = isFixed; }
    static bool HasFixedSteps() { return s_isFixed; }
    // The engine's: begins a frame, and notes a change of level.
    static void BeginFrame();
    static void NoteLevelLoad() { s_levelLoadTime = s_gameTime; }
    static void Reset();

private:
    static double s_gameTime, s_unscaledTime, s_levelLoadTime, s_lastFrameStart;
    static float s_deltaTime, s_unscaledDeltaTime, s_timeScale;
    static int s_frameCount, s_targetFrameRate;
    static bool s_isFixed;
};
