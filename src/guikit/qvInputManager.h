#pragma once
#include "engine/Core.h"

class Camera;
class qvControl;

// Brings keys, mouse and fingers to the controls of the GUI manager on its object.
class qvInputManager : public Component {
public:
    Ref<Camera> renderCamera;
    bool useTouch = true;
    bool useMouse = true;
    bool retainFocus = false;  // also when the player touches nothing
    float hoverStartDelay = 0.25f;
    float hoverNotificationFrequency = 0.1f;

    // Of all managers.
    static inline Ref<qvControl> ControlUnderMouse;

    Camera* RenderCamera() const { return renderCamera; }
    void SetRenderCamera(Camera* value);
};
