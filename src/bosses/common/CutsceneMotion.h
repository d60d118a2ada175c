#pragma once
#include "engine/Core.h"

class CameraController;

// A glide from where a transform stands. With a camera, that moves in its place.
class CutsceneMotion : public Object {
public:
    CutsceneMotion(Transform* t, std::optional<Vector2> targetPosition, float s, float z = 0)
        : transform(t), lerpStart(t->Position().x, t->Position().y), lerpEnd(targetPosition), speed(s), zOffset(z) {}

    // Of the camera, from where it is.
    static Ref<CutsceneMotion> Of(CameraController* camera, std::optional<Vector2> targetPosition, float speed);

    Ref<Transform> transform;
    Ref<CameraController> camera;
    Vector2 lerpStart;
    std::optional<Vector2> lerpEnd;  // to where the camera wants to be when there is none
    float lerpProgress = 0;
    float speed;
    float zOffset;
    bool isSmoothStepped = true;

    // By so many seconds. True when it has arrived.
    bool Advance(float deltaTime);
};
