#pragma once
#include "engine/Core.h"

// On the camera that draws a GUI: keeps its picture in the game's format.
class qvGUICamera : public Component {
public:
    Vector3 cameraPositionOffset;
    bool MaintainCameraAspect = true;
    bool ForceToSixteenNine = false;

    void WhenCreated() override;
    void EachFrame() override;

private:
    void KeepAspect();
};
