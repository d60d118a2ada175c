/*
 * Turns touches and the mouse into hover, press, click, drag and wheel calls on components. Each
 * finger, and the mouse, has a Pointer in s_pointers that remembers from frame to frame what it
 * hovers over and who hears of its press. An event goes to the nearest object, from the widget hit
 * upwards, that has an active handler for it. Press picks the receivers, Drag may take the press
 * from them, and Release ends it. FindOwnerOfMouse notes separately whether a mouse press belongs
 * to a widget.
 */
#include "engine/widgets/PointerEvents.h"

#include "engine/gfx/Display.h"
#include "engine/input/Input.h"
#include "engine/input/MousePress.h"
#include "engine/platform/Screen.h"
#include "engine/scene/Errors.h"
#include "engine/widgets/Canvas.h"
#include "engine/widgets/SmallScreens.h"
#include "engine/widgets/Widget.h"
#include "engine/widgets/WidgetUse.h"

namespace {
template <class Handler>
bool Handles(const GameObject& object) {
    return std::ranges::any_of(object.Components(), [](const Ref<Component>& component) {
        return component && component->IsActive() && As<Handler>(component.Get());
    });
}

// The widget's object or the nearest above it that hears of such events.
template <class Handler>
GameObject* HandlerOf(const Widget* widget) {
    for (const Transform* at = widget ? widget->transform() : nullptr; at; at = at->Parent())
        if (Handles<Handler>(*at->gameObject())) return at->gameObject();
    return nullptr;
}

template <class Handler>
void Tell(GameObject* object, void (Handler::*method)(const PointerEvent&), const PointerEvent& event) {
    if (!object) return;
    const auto& components = object->Components();
    // Goes by index and reads the count anew, because a handler may add or remove components while
    // it is called.
    for (size_t i = 0; i < components.size(); ++i) {
        Component* component = components[i];
        if (!component || !component->IsActive()) continue;
        if (auto* handler = As<Handler>(component)) GuardCallback([&] { (handler->*method)(event); });
    }
}

bool IsPressTaken(const GameObject* dragged, const PointerEvent& event) {
    return dragged && std::ranges::any_of(dragged->GetComponents<IPointerDrag>(),
                                          [&](IPointerDrag* handler) { return handler->TakesPress(event); });
}

bool CanBePressed(const Widget* widget) {
    return HandlerOf<IPointerPress>(widget) || HandlerOf<IPointerClick>(widget) || HandlerOf<IPointerDrag>(widget);
}

// In a window, that is: beside buttons over the game, fingers play.
Widget* WidgetUnderFinger(Vector2 position) {
    Widget* hit = Canvas::WidgetAt(position);
    // Nothing under the finger stays nothing, which leaves the touch to the game. Otherwise half
    // the reach is tried in four directions before the whole, so that a nearer widget wins, and
    // without any the first hit stands.
    if (!hit || CanBePressed(hit)) return hit;
    for (const float way : {FingerReach() / 2, FingerReach()})
        for (const Vector2 side : {Vector2(0, 1), Vector2(0, -1), Vector2(-1, 0), Vector2(1, 0)})
            if (Widget* near = Canvas::WidgetAt(position + side * way); CanBePressed(near)) return near;
    return hit;
}

// What the input says of a pointer in this frame.
struct PointerInput {
    Vector2 position, movement;
    bool wasPressed = false, wasReleased = false, wasCanceled = false;
    float wheel = 0;
};

class Pointer {
public:
    // The order matters when much happens in one frame: a press is set up before a drag or release
    // can refer to it, and the last movement still counts as dragging before the release.
    void Advance(int number, const PointerInput& input) {
        m_event.pointer = number;
        m_event.position = input.position;
        m_event.movement = input.movement;
        m_event.wheel = input.wheel;
        Widget* widget =
            number == PointerEvent::kMouse ? Canvas::WidgetAt(input.position) : WidgetUnderFinger(input.position);
        Hover(widget);
        if (input.wasPressed) Press(widget);
        if (m_isDown && m_drag && input.movement != Vector2()) Drag();
        if (input.wasReleased && m_isDown) Release(widget, !input.wasCanceled);
        if (input.wheel != 0) Tell(HandlerOf<IPointerWheel>(widget), &IPointerWheel::OnPointerWheel, m_event);
    }
    void Leave() { Hover(nullptr); }

private:
    void Hover(const Widget* widget) {
        std::vector<Ref<GameObject>> hovered;  // outermost first
        // Includes the objects above the widget, so that moving from one child to another doesn't
        // leave their parent.
        for (const Transform* at = widget ? widget->transform() : nullptr; at; at = at->Parent())
            if (Handles<IPointerHover>(*at->gameObject())) hovered.insert(hovered.begin(), at->gameObject());
        if (hovered == m_hovered) return;
        std::vector<Ref<GameObject>> before = std::exchange(m_hovered, hovered);
        auto isIn = [](const auto& list, const Ref<GameObject>& object) {
            return std::ranges::find(list, object) != list.end();
        };
        // Leaving goes from the innermost outwards, entering from the outermost inwards. Objects
        // in both lists hear nothing.
        for (auto object = before.rbegin(); object != before.rend(); ++object)
            if (!isIn(hovered, *object)) Tell(object->Get(), &IPointerHover::OnPointerLeave, m_event);
        for (const Ref<GameObject>& object : hovered)
            if (!isIn(before, object)) Tell(object.Get(), &IPointerHover::OnPointerEnter, m_event);
    }

    void Press(const Widget* widget) {
        m_event.pressPosition = m_event.position;
        m_drag = HandlerOf<IPointerDrag>(widget);
        // A drag handler can claim the press for itself. Then no object hears of a press or click,
        // but dragging works as usual.
        bool isTaken = IsPressTaken(m_drag, m_event);
        m_press = isTaken ? nullptr : HandlerOf<IPointerPress>(widget);
        m_click = isTaken ? nullptr : HandlerOf<IPointerClick>(widget);
        m_isDown = true;
        m_isDragging = false;
        Tell(m_press.Get(), &IPointerPress::OnPointerDown, m_event);
    }

    void Drag() {
        if (!m_isDragging) {
            // Until the pointer has gone far enough from where it was pressed, it may still become
            // a click.
            if (Vector2::Distance(m_event.position, m_event.pressPosition) < PointerEvent::DragSlack()) return;
            m_isDragging = true;
            // Once dragging begins, another object's press ends and its click is lost. The press
            // is cleared as it is told, so Release won't tell it a second time. An object that
            // handles the drag itself keeps both.
            if (m_press != m_drag) Tell(std::exchange(m_press, nullptr).Get(), &IPointerPress::OnPointerUp, m_event);
            if (m_click != m_drag) m_click = nullptr;
            Tell(m_drag.Get(), &IPointerDrag::OnBeginDrag, m_event);
        }
        Tell(m_drag.Get(), &IPointerDrag::OnDrag, m_event);
    }

    void Release(const Widget* widget, bool mayClick) {
        m_isDown = false;
        Tell(std::exchange(m_press, nullptr).Get(), &IPointerPress::OnPointerUp, m_event);
        // The receivers are taken out of the members before click and drag end are told, so that
        // nothing of this press remains for the next one.
        Ref<GameObject> click = std::exchange(m_click, nullptr), drag = std::exchange(m_drag, nullptr);
        // A click needs the pointer to end on a widget that leads to the same object as at the
        // press. A canceled touch ends press and drag without one.
        if (mayClick && click && HandlerOf<IPointerClick>(widget) == click.Get()) {
            WidgetUse::OnPressed(click);
            Tell(click.Get(), &IPointerClick::OnPointerClick, m_event);
        }
        if (std::exchange(m_isDragging, false)) Tell(drag.Get(), &IPointerDrag::OnEndDrag, m_event);
    }

    PointerEvent m_event;
    std::vector<Ref<GameObject>> m_hovered;
    Ref<GameObject> m_press, m_click, m_drag;  // who hears of the press that is under way
    bool m_isDown = false, m_isDragging = false;
};

// By finger id, or kMouse for the mouse.
std::map<int, Pointer> s_pointers;

void AdvanceTouches() {
    for (const Touch& touch : Input::Touches()) {
        Pointer& pointer = s_pointers[touch.fingerId];
        pointer.Advance(touch.fingerId, {.position = touch.position,
                                         .movement = touch.deltaPosition,
                                         .wasPressed = touch.phase == TouchPhase::Began,
                                         .wasReleased = touch.IsOver(),
                                         .wasCanceled = touch.phase == TouchPhase::Canceled});
        if (!touch.IsOver()) continue;
        // The finger is gone, so nothing stays hovered, and a later touch with the same id begins
        // afresh.
        pointer.Leave();
        s_pointers.erase(touch.fingerId);
    }
}

// The mouse counts from its first movement to the next touch, which moves it as well.
void AdvanceMouse() {
    auto mouse = s_pointers.find(PointerEvent::kMouse);
    if (!Input::Touches().empty()) {
        if (mouse == s_pointers.end()) return;
        mouse->second.Leave();
        s_pointers.erase(PointerEvent::kMouse);
        return;
    }
    PointerInput input{.position = Input::MousePosition(),
                       .movement = Input::MouseMovement(),
                       .wasPressed = Input::WasMouseButtonPressed(0),
                       .wasReleased = Input::WasMouseButtonReleased(0),
                       .wheel = Input::MouseWheel()};
    // An untouched mouse gets no pointer, so nothing is hovered merely because of where it is said
    // to be.
    if (mouse == s_pointers.end() && input.movement == Vector2() && !input.wasPressed && input.wheel == 0) return;
    s_pointers[PointerEvent::kMouse].Advance(PointerEvent::kMouse, input);
}
}  // namespace

static float ToPixels(float millimetres) {
    constexpr float kInch = 25.4f;
    return static_cast<float>(Screen::DotsPerInch()) * millimetres / kInch;
}

float FingerReach() { return ToPixels(1.2f); }

// A thumb that taps drifts by a millimetre.
float PointerEvent::DragSlack() { return std::max(static_cast<float>(Display::Height()) / 100, ToPixels(1.3f)); }

void PointerEvents::FindOwnerOfMouse() {
    if (Input::WasMouseButtonPressed(0)) {
        // Settled when the button goes down and kept while it is held and in the frame of its
        // release, wherever the mouse has moved by then.
        MousePress::isOnWidget = CanBePressed(Canvas::WidgetAt(Input::MousePosition()));
    } else if (!Input::IsMouseButtonHeld(0) && !Input::WasMouseButtonReleased(0)) {
        MousePress::isOnWidget = false;
    }
}

void PointerEvents::EachFrame() {
    AdvanceTouches();
    AdvanceMouse();
}
