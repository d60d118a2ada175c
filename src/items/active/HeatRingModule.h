#pragma once
#include "engine/Core.h"

class GameActorFireEffect;
class HeatIndicatorController;
class spkBaseSprite;

// Burns the enemies around a point for some seconds, within a ring on the ground.
class HeatRingModule : public Object {
public:
    bool IsActive() const { return static_cast<bool>(m_indicator); }
    void Trigger(float radius, float duration, GameActorFireEffect* heatEffect, spkBaseSprite* sprite);

private:
    static FreeRoutine HandleHeatEffects(Ref<HeatRingModule> ring, float radius, float duration,
                                         Ref<GameActorFireEffect> heatEffect, Vector2 center);

    Ref<HeatIndicatorController> m_indicator;
};
