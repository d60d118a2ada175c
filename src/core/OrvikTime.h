#pragma once
#include "core/Question.h"

// The time by which game logic advances: this frame's, scaled by all who slow or stop the game, and at most a tenth of
// a second.
class OrvikTime {
public:
    static float DeltaTime() { return m_cachedDeltaTime; }
    static void CacheDeltaTimeForFrame();
    // This frame's real duration, whatever slows or stops the game.
    static inline float INVARIANT_DELTA_TIME = 0;
    // The game stands still while a boss is introduced, and what shows him goes by the real time.
    static inline bool IsBossIntro = false;
    static float ScaledTimeSinceStartup();
    static void UpdateScaledTimeSinceStartup();

    // Each source has one factor; the game's speed is the product of all.
    static void RegisterTimeScaleMultiplier(float multiplier, Object* source);
    static void SetTimeScaleMultiplier(float multiplier, Object* source);
    static void ClearMultiplier(Object* source);
    static void ClearAllMultipliers();
    static void UpdateTimeScale();
    // How fast the game may run when its factors make this.
    static inline constinit Question<float(float scale)> LimitTimeScale{
        [](float scale) { return std::clamp(scale, 0.0f, 1.0f); }};

private:
    static void Forget();
    static float& MultiplierOf(Object* source);

    static std::vector<Ref<Object>> m_sources;
    static std::vector<float> m_multipliers;
    static int s_lastScaledTimeFrameUpdate;
    static float s_scaledTimeSinceStartup;
    static float m_cachedDeltaTime;
};
