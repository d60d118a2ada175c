#include "guikit/qvInputManager.h"

#include "core/OrvikCameraUtility.h"
#include "engine/gfx/Camera.h"
#include "engine/gfx/Display.h"
#include "engine/input/Input.h"
#include "engine/input/PlayerActionSet.h"
#include "engine/math/Mathf.h"
#include "engine/platform/ScreenKeyboard.h"
#include "engine/text/Utf8.h"
#include "guikit/qvGUIManager.h"
#include "input/OrvikInput.h"
#include "input/TombrelActions.h"
#include "ui/DezavazovivController.h"
#include "ui/DezavazovivPageRenderer.h"

CLASS(qvInputManager, Component, renderCamera, useTouch, useMouse, retainFocus, hoverStartDelay,
      hoverNotificationFrequency);

void qvInputManager::SetRenderCamera(Camera* value) { renderCamera = value; }

void qvInputManager::WhenEnabled() {
    m_mouseHandler = {};
    m_touchHandler = {};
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

// A player with a pad doesn't point at things.
bool qvInputManager::CountsMouse() const {
    OrvikInput* input = OrvikInput::PrimaryPlayerInstance();
    if (!input || !input->ActiveActions()) return true;
    BindingSourceType lastInput = input->ActiveActions()->LastInputType();
    bool hasMoved = (Input::MousePosition() - m_mousePositionLastFrame).SqrMagnitude() > 0;
    return lastInput == BindingSourceType::MouseBindingSource ||
           (lastInput == BindingSourceType::KeyBindingSource && hasMoved) || Input::WasMouseButtonPressed(0) ||
           Input::WasMouseButtonReleased(0);
}

void qvInputManager::processMouseInput() {
    Vector2 position = Input::MousePosition();
    ControlUnderMouse = HitTest(position);
    m_mouseHandler.ProcessInput(*this, renderCamera->ScreenToRay(ToPage(position)), ControlUnderMouse);
}

// Pages are laid out for 1920 by 1080, side by side.
static Vector2 ToBook(Vector2 position) {
    constexpr float kWide = 1.7777778f;
    Rect rect = OrvikCameraUtility::GetRect();
    Vector2 screen(Display::Width(), Display::Height()), area = rect.Size() * screen;
    position -= (screen - area) * 0.5f;
    Vector2 book =
        OrvikCameraUtility::ASPECT() > kWide ? Vector2(area.y * kWide, area.y) : Vector2(area.x, area.x / kWide);
    position -= (area - book) * 0.5f;
    return {1920 * Mathf::Clamp01(position.x / book.x), 1080 * Mathf::Clamp01(position.y / book.y)};
}

Vector2 qvInputManager::ToPage(Vector2 position) const {
    if (!DezavazovivController::HasInstance() || !m_guiManager) return position;
    DezavazovivController* book = DezavazovivController::Instance();
    if (!book) return position;
    auto shows = [&](const DezavazovivPageRenderer* page) { return page && page->guiManager == m_guiManager; };
    if (shows(book->m_CurrentRightPageManager)) return ToBook(position) - Vector2(960, 0);
    return shows(book->m_CurrentLeftPageManager) ? ToBook(position) : position;
}

bool qvInputManager::processKeyboard() const {
    Ref<qvControl> focused = qvGUIManager::ActiveControl();
    std::u32string typed = Utf8::ToCharacters(Input::TypedText());
    if (typed.empty() || !Owns(focused)) return false;
    for (char32_t character : typed) {
        if (character == '\b' || character == '\n' || !focused) continue;
        auto args = New<qvKeyEventArgs>(focused, static_cast<KeyCode>(character), false, false, false);
        args->Character = static_cast<char16_t>(character);
        focused->OnKeyPress(args);
    }
    return true;
}
