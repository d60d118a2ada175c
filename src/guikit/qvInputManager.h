#pragma once
#include "engine/Core.h"
#include "guikit/qvMouseInputManager.h"
#include "guikit/qvTouchInputManager.h"
#include "guikit/qvTouchInputSource.h"

class Camera;
class qvGUIManager;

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

    IQVTouchInputSource* TouchInputSource();
    void SetTouchInputSource(IQVTouchInputSource* value) { m_touchInputSource = value; }

    // Finds the control there; null when it is another manager's.
    qvControl* HitTest(Vector2 position) const;
    bool Owns(const qvControl* control) const;
    // Where it is on the layout of the book's page, if this manager draws one.
    Vector2 ToPage(Vector2 position) const;
    // Where nothing was touched.
    void TakeFocusAway() const;

    void WhenEnabled() override;
    void WhenDisabled() override;
    void EachFrame() override;

private:
    bool processTouchInput();
    bool CountsMouse() const;
    void processMouseInput();
    bool processKeyboard() const;

    Ref<qvGUIManager> m_guiManager;
    qvMouseInputManager m_mouseHandler;
    qvTouchInputManager m_touchHandler;
    IQVTouchInputSource* m_touchInputSource = nullptr;
    Vector2 m_mousePositionLastFrame;
};
