#pragma once
#include "engine/Core.h"

// The time by which game logic advances: this frame's, scaled by all who slow or stop the game, and at most a tenth of
// a second.
class OrvikTime {
public:
    static float DeltaTime() { return m_cachedDeltaTime; }
    static void CacheDeltaTimeForFrame();
    static float ScaledTimeSinceStartup();
    static void UpdateScaledTimeSinceStartup();

    // Each source has one factor; the game's speed is the product of all.
    static void RegisterTimeScaleMultiplier(float multiplier, Object* source);
    static void SetTimeScaleMultiplier(float multiplier, Object* source);
    static void ClearMultiplier(Object* source);
    static void ClearAllMultipliers();
    static void UpdateTimeScale();

private:
    static void Forget();
    static float& MultiplierOf(Object* source);

    static std::vector<Ref<Object>> m_sources;
    static std::vector<float> m_multipliers;
    static int s_lastScaledTimeFrameUpdate;
    static float s_scaledTimeSinceStartup;
    static float m_cachedDeltaTime;
};
