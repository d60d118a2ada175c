#pragma once
#include "engine/Core.h"

class Camera;
class RunningRoutine;
class TrailRenderer;

// Draws a stroke along the way of a swipe that made the hero roll.
class ShowSlipMark : public Component {
public:
    Ref<Camera> touchCamera;
    Ref<GameObject> parentNode;  // goes to where the swipe began
    Ref<TrailRenderer> trailRender;

    // In pixels.
    void StartShowMark(Vector2 startPos, Vector2 endPos);

    void WhenDisabled() override;

private:
    Routine Draw(Vector2 start, Vector2 end);

    Ref<RunningRoutine> m_mark;
};
