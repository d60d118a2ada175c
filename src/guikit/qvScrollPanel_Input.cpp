/*
 * Turns mouse, touch, wheel, key and focus events into scrolling of the panel. A press notes where
 * it began; once the pointer has left a small slack around that place, each move scrolls by its
 * distance and feeds a momentum that FollowMomentum spends frame by frame. Moves, wheel turns and
 * keys that arrive used don't scroll, and those acted on are marked used before the base class
 * gets them.
 */
#include "core/OrvikTime.h"
#include "engine/gfx/Camera.h"
#include "engine/input/InputManager.h"
#include "engine/input/KeyCode.h"
#include "engine/widgets/PointerEvents.h"
#include "guikit/qvGUIManager.h"
#include "guikit/qvScrollPanel.h"
#include "guikit/qvScrollbar.h"

static constexpr float kDragStart = 5;          // pixels of the screen, for the mouse
static constexpr float kLeastMomentum = 0.25f;  // pixels a frame

// --- Mouse and fingers ---

void qvScrollPanel::OnMouseEnter(qvMouseEventArgs* args) {
    qvContainer::OnMouseEnter(args);
    m_touchStartPosition = args->Position;
}

void qvScrollPanel::OnMouseDown(qvMouseEventArgs* args) {
    qvContainer::OnMouseDown(args);
    m_scrollMomentum = {};
    m_touchStartPosition = args->Position;
    m_isMouseDown = IsInteractive();
}

void qvScrollPanel::OnMouseUp(qvMouseEventArgs* args) {
    qvContainer::OnMouseUp(args);
    m_isMouseDown = false;
}

void qvScrollPanel::OnDragStart(qvDragEventArgs* args) {
    qvContainer::OnDragStart(args);
    m_scrollMomentum = {};
    // Once a handler has taken the drag, further moves of the mouse must not scroll the panel as
    // well.
    if (args->Used) m_isMouseDown = false;
}

Vector2 qvScrollPanel::DragDistance(qvControl* control, const qvMouseEventArgs* args) {
    const Vector2 gui = control->GetManager()->GetScreenSize();  // against the pixels of the screen
    // Needs a control with a manager and a camera. If the GUI is 1920 wide on 960 pixels, a move
    // of 10 pixels to the right gives -20: the content follows the pointer, so the scroll position
    // goes the other way.
    const Camera* camera = control->GetCamera();
    return {-args->MoveDelta.x * gui.x / camera->PixelWidth(), args->MoveDelta.y * gui.y / camera->PixelHeight()};
}

bool qvScrollPanel::IsDragged(std::optional<Vector2>& start, const qvMouseEventArgs* args) {
    const float slack = As<qvTouchEventArgs>(args) ? PointerEvent::DragSlack() : kDragStart;
    // An empty start means that the drag is on. With a slack of 5, a mouse 3 pixels away does
    // nothing and one 6 away starts the drag, which then goes on even if the mouse returns to 2.
    if (start && (args->Position - *start).Magnitude() > slack) start.reset();
    return !start;
}

void qvScrollPanel::OnMouseMove(qvMouseEventArgs* args) {
    bool isHeld = m_isMouseDown || As<qvTouchEventArgs>(args);
    if (isHeld && !args->Used && IsDragged(m_touchStartPosition, args)) {
        const Vector2 distance = DragDistance(this, args);
        ScrollBy(distance);
        // Averaging smooths out uneven moves: steady moves of 8 build up 4, 6, 7 and so on.
        m_scrollMomentum = (m_scrollMomentum + distance) * 0.5f;
        args->Use();
    }
    qvContainer::OnMouseMove(args);
}

void qvScrollPanel::SetUseScrollMomentum(bool value) {
    useScrollMomentum = value;
    m_scrollMomentum = {};
}

void qvScrollPanel::FollowMomentum() {
    if (!useScrollMomentum || m_isMouseDown || m_scrollMomentum.Magnitude() <= kLeastMomentum) return;
    ScrollBy(m_scrollMomentum);
    // With a DeltaTime of 0.02 a momentum of 10 shrinks to 9.3. Multiplying alone would go on for
    // long, so the check above ends it at kLeastMomentum.
    m_scrollMomentum *= 0.95f - OrvikTime::DeltaTime();
}

void qvScrollPanel::OnMouseWheel(qvMouseEventArgs* args) {
    if (!args->Used) {
        bool isVertical = wheelDirection == qvControlOrientation::Vertical;
        const qvScrollbar* bar = isVertical ? vertScroll : horzScroll;
        float amount = (bar ? bar->increment : static_cast<float>(scrollWheelAmount)) * args->WheelDelta;
        // Replaces the momentum instead of adding to it, so quick turns of the wheel don't pile
        // up.
        m_scrollMomentum = isVertical ? Vector2(0, -amount) : Vector2(-amount, 0);
        ScrollBy(m_scrollMomentum);
        args->Use();
        Signal("OnMouseWheel", {this, args});
    }
    qvContainer::OnMouseWheel(args);
}

// --- Keys and the focus ---

void qvScrollPanel::OnKeyDown(qvKeyEventArgs* args) {
    if (scrollWithArrowKeys && !args->Used) {
        Vector2 step(horzScroll ? horzScroll->increment : 1, vertScroll ? vertScroll->increment : 1);
        Vector2 direction;
        switch (args->KeyCode) {
            case KeyCode::UpArrow: direction = {0, -1}; break;
            case KeyCode::DownArrow: direction = {0, 1}; break;
            case KeyCode::LeftArrow: direction = {-1, 0}; break;
            case KeyCode::RightArrow: direction = {1, 0}; break;
            default: break;
        }
        if (direction != Vector2()) {
            ScrollBy(direction * step);
            args->Use();
        }
    }
    qvContainer::OnKeyDown(args);
}

void qvScrollPanel::OnGotFocus(qvFocusEventArgs* args) {
    if (args->Source != this && args->AllowScrolling && InputManager::ActiveDevice()) ScrollIntoView(args->Source);
    qvContainer::OnGotFocus(args);
}
