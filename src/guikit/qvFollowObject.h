#pragma once
#include "engine/Core.h"

class Camera;

// Keeps a control over a thing of the world.
class qvFollowObject : public Component {
public:
    Ref<Camera> mainCamera;
    Ref<GameObject> attach;
    Vector3 offset;

    // Through the first camera's picture into the other one's world.
    static Vector3 ConvertWorldSpaces(Vector3 inPoint, Camera* inCamera, Camera* outCamera);
    void ForceUpdate();
};
