/*
 * Passes the player's input of each frame to the controls below this manager's object. Touches
 * come first and end the frame's work; without them the mouse is handled, then typed characters go
 * to the focused control. Focus is shared by all managers, so Owns is asked before a control is
 * typed into or loses focus here. Nothing is handled until a GUI manager sits on the same object
 * and a camera is set.
 */
#include "guikit/qvInputManager.h"

#include "engine/gfx/Camera.h"
#include "engine/input/Input.h"
#include "engine/platform/ScreenKeyboard.h"
#include "engine/text/Utf8.h"
#include "guikit/qvGUIManager.h"
#include "guikit/qvGame.h"

CLASS(qvInputManager, Component, renderCamera, useTouch, useMouse, retainFocus, hoverStartDelay,
      hoverNotificationFrequency);

void qvInputManager::SetRenderCamera(Camera* value) { renderCamera = value; }

void qvInputManager::WhenEnabled() {
    m_mouseHandler = {};
    m_touchHandler = {};
    // While touches are read directly, the mouse made from them must be off, or one finger would
    // count twice.
    Input::SetMouseFromTouches(!useTouch);
}

void qvInputManager::WhenDisabled() {
    if (Owns(qvGUIManager::ActiveControl())) qvGUIManager::SetFocus(nullptr);
}

void qvInputManager::EachFrame() {
    if (!m_guiManager) m_guiManager = GetComponent<qvGUIManager>();
    if (!m_guiManager) {
        Log::Warning("No associated qvGUIManager instance");
        SetEnabled(false);
        return;
    }
    if (!renderCamera) return;
    // Noted before the mouse is handled: a control that gets focus in this frame, where none had
    // it, receives no text until the next.
    bool hadFocus = qvGUIManager::ActiveControl() != nullptr;
    if (useTouch && processTouchInput()) return;
    if (useMouse && CountsMouse()) processMouseInput();
    if (!hadFocus || ScreenKeyboard::IsVisible() || processKeyboard()) return;
    m_mousePositionLastFrame = Input::MousePosition();
}

bool qvInputManager::Owns(const qvControl* control) const {
    return control && control->transform()->IsChildOf(transform());
}

qvControl* qvInputManager::HitTest(Vector2 position) const {
    qvControl* control = qvGUIManager::HitTestAll(position);
    return Owns(control) ? control : nullptr;
}

void qvInputManager::TakeFocusAway() const {
    qvControl* focused = qvGUIManager::ActiveControl();
    if (!retainFocus && Owns(focused)) focused->Unfocus();
}

// Chosen once: that of the most important component on the object, else the screen.
IQVTouchInputSource* qvInputManager::TouchInputSource() {
    if (m_touchInputSource) return m_touchInputSource;
    std::vector<qvTouchInputSourceComponent*> components = gameObject()->GetComponents<qvTouchInputSourceComponent>();
    // Highest priority first, equals in component order. With 5 disabled, and 3 and 1 enabled, the
    // source with 3 is taken.
    std::ranges::stable_sort(components, std::greater(), &qvTouchInputSourceComponent::Priority);
    for (qvTouchInputSourceComponent* component : components)
        if (!m_touchInputSource && component->IsEnabled()) m_touchInputSource = component->Source();
    if (!m_touchInputSource) m_touchInputSource = &qvMobileTouchInputSource::Instance();
    return m_touchInputSource;
}

bool qvInputManager::processTouchInput() {
    IQVTouchInputSource* source = TouchInputSource();
    source->Update();
    if (source->TouchCount() == 0) return false;
    m_touchHandler.Process(*this, source->Touches());
    return true;
}

bool qvInputManager::CountsMouse() const {
    const bool hasMoved = (Input::MousePosition() - m_mousePositionLastFrame).SqrMagnitude() > 0;
    // A press or release counts even where the player isn't pointing, so the handler doesn't miss
    // half of a click.
    return qvGame::IsPointing(hasMoved) || Input::WasMouseButtonPressed(0) || Input::WasMouseButtonReleased(0);
}

void qvInputManager::processMouseInput() {
    Vector2 position = Input::MousePosition();
    ControlUnderMouse = HitTest(position);
    // The hit test takes the raw screen position; only the ray goes through the page's layout.
    m_mouseHandler.ProcessInput(*this, renderCamera->ScreenToRay(ToPage(position)), ControlUnderMouse);
}

Vector2 qvInputManager::ToPage(Vector2 position) const { return qvGame::ToPage(m_guiManager, position); }

bool qvInputManager::processKeyboard() const {
    Ref<qvControl> focused = qvGUIManager::ActiveControl();
    std::u32string typed = Utf8::ToCharacters(Input::TypedText());
    if (typed.empty() || !Owns(focused)) return false;
    for (char32_t character : typed) {
        // The control is checked again for each character, since a key handler may destroy it.
        // Typing a, a line break and b passes on only a and b.
        if (character == '\b' || character == '\n' || !focused) continue;
        auto args = New<qvKeyEventArgs>(focused, static_cast<KeyCode>(character), false, false, false);
        args->Character = static_cast<char16_t>(character);
        focused->OnKeyPress(args);
    }
    return true;
}
