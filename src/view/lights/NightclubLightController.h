#pragma once
#include "engine/Core.h"
#include "engine/math/Rect.h"

class RoomHandler;
class SceneLightManager;
class ShadowSystem;

// A coloured light that wanders over a dance floor, away from the others. Its parent is what moves.
class NightclubLightController : public Component {
public:
    float LightChangePeriod = 1;
    float MotionMaxSpeed = 5;
    Rect ValidMotionRect;  // from the lower left cell of the room

    void WhenStarted() override { StartRoutine(Register()); }
    void EachFrame() override;

private:
    Routine Register();
    Routine Move();
    Vector2 ChooseTarget() const;

    static inline std::vector<Vector2> m_registeredPositions;  // where the lights are, or are going
    size_t m_positionIndex = 0;
    Ref<RoomHandler> m_parentRoom;
    Ref<ShadowSystem> m_light;  // once it is registered
    Ref<SceneLightManager> m_colors;
    float m_elapsed = 0;
    bool m_inMotion = false;
};
