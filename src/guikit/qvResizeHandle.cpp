/*
 * Lets a drag on this control resize its parent. OnMouseDown records the grabbed point and the
 * parent's size, position and limits; OnMouseMove works out the new rectangle from those records,
 * and OnMouseUp snaps the parent to pixels. A move therefore relies on an earlier press.
 */
#include "guikit/qvResizeHandle.h"

#include "engine/gfx/Camera.h"
#include "guikit/qvAtlas.h"
#include "guikit/qvGUIManager.h"
#include "guikit/qvSprite.h"

CLASS(qvResizeHandle, qvControl, atlas, backgroundSprite, edges);

void qvResizeHandle::WhenStarted() {
    qvControl::WhenStarted();
    // A size of zero counts as not set; only then does the handle choose its own size and go to
    // the parent's lower right corner.
    if (size != Vector2()) return;
    SetSize({25, 25});
    if (!Parent()) return;
    SetRelativePosition(Parent()->size - size);
    SetAnchor(qvAnchorStyle::Bottom | qvAnchorStyle::Right);
}

void qvResizeHandle::OnRebuildRenderData() {
    if (Atlas())
        qvSprite::renderBackground(m_renderData, this, Atlas(), Atlas()->Item(backgroundSprite),
                                   ApplyOpacity(IsEnabled() ? color : disabledColor));
}

void qvResizeHandle::OnMouseDown(qvMouseEventArgs* args) {
    if (qvControl* sized = Parent()) {
        args->Use();
        Plane plane(sized->transform()->TransformDirection(Vector3::Back()), sized->transform()->Position());
        if (std::optional<float> distance = plane.Meet(args->Ray)) m_mouseAnchorPos = args->Ray.PointAt(*distance);
        m_startSize = sized->size;
        m_startPosition = sized->RelativePosition();
        m_minSize = sized->CalculateMinimumSize();
        // A maxSize of zero stands for no limit of its own, so 2048 each way is used.
        m_maxSize = sized->maxSize == Vector2() ? Vector2(2048, 2048) : sized->maxSize;
    }
    qvControl::OnMouseDown(args);
}

// Moves the edge at the start or at the end, as far as the length may change.
static void MoveEdge(bool isStart, bool isEnd, float distance, float minLength, float maxLength, float& start,
                     float& length) {
    // The opposite edge stays put. With start 100, length 50 and limits 20 to 80, moving the start
    // by 40 stops at 130, which leaves the least length of 20.
    float end = start + length;
    if (isStart)
        start = std::min(std::max(start + distance, end - maxLength), end - minLength);
    else if (isEnd)
        end = std::min(std::max(end + distance, start + minLength), start + maxLength);
    length = end - start;
}

void qvResizeHandle::OnMouseMove(qvMouseEventArgs* args) {
    qvControl* sized = Parent();
    if (!sized || !HasFlag(args->Buttons, qvMouseButtons::Left) || edges == ResizeEdge::None) return;
    args->Use();
    Plane plane(GetCamera()->transform()->TransformDirection(Vector3::Back()), m_mouseAnchorPos);
    std::optional<float> distance = plane.Meet(args->Ray);
    if (!distance) return;
    // Measured from the grabbed point, not from the last event, and applied to the recorded
    // rectangle, so rounding doesn't add up during a drag.
    Vector3 moved = (args->Ray.PointAt(*distance) - m_mouseAnchorPos) / PixelsToUnits();
    Vector2 place = m_startPosition, newSize = m_startSize;
    MoveEdge(HasFlag(edges, ResizeEdge::Left), HasFlag(edges, ResizeEdge::Right), moved.x, m_minSize.x, m_maxSize.x,
             place.x, newSize.x);
    // World y points up, while the control's y counts downward.
    MoveEdge(HasFlag(edges, ResizeEdge::Top), HasFlag(edges, ResizeEdge::Bottom), -moved.y, m_minSize.y, m_maxSize.y,
             place.y, newSize.y);
    sized->SetSize(newSize);
    sized->SetRelativePosition(place);
    if (sized->GetManager() && sized->GetManager()->PixelPerfectMode()) sized->MakePixelPerfect();
}

void qvResizeHandle::OnMouseUp(qvMouseEventArgs* args) {
    if (Parent()) Parent()->MakePixelPerfect();
    args->Use();
    qvControl::OnMouseUp(args);
}
