#include "guikit/qvFollowObject.h"

#include "engine/gfx/Camera.h"

CLASS(qvFollowObject, Component, mainCamera, attach, offset);

Vector3 qvFollowObject::ConvertWorldSpaces(Vector3 inPoint, Camera* inCamera, Camera* outCamera) {
    return outCamera->ViewportToWorld(inCamera->WorldToViewport(inPoint));
}
void qvFollowObject::ForceUpdate() { NotBuiltYet(); }
