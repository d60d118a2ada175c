#pragma once
#include "engine/Core.h"

class Camera;
class Renderer;

// The nebula behind the world at the end of time.
class EndTimesNebulaController : public Component {
public:
    Ref<Camera> NebulaCamera;
    Ref<GameObject> NebulaClouds;
    float CloudParallaxFactor = 0.5f;
    Ref<Transform> BGQuad;

    std::vector<Ref<Renderer>> NebulaRegisteredVisuals;  // it is drawn while one of them is in sight

    void BecomeActive();
    void BecomePartiallyActive();
    void BecomeInactive(bool destroy);
};
