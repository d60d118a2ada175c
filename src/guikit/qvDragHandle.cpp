/*
 * Drags the parent control along with the pointer. A press stores the point in the world where the
 * strip is held, a move shifts the parent by the step from that point to the new one, and the
 * release aligns the parent to whole pixels.
 */
#include "guikit/qvDragHandle.h"

#include "engine/gfx/Camera.h"
#include "guikit/qvVectorExtensions.h"

CLASS(qvDragHandle, qvControl);

void qvDragHandle::WhenStarted() {
    qvControl::WhenStarted();
    // A handle that was given a size keeps its place and anchors too; the rest is for one without.
    if (size != Vector2()) return;
    if (!Parent()) {
        SetSize({200, 25});
        return;
    }
    SetSize({Parent()->Width(), 30});
    SetAnchor(qvAnchorStyle::Top | qvAnchorStyle::Left | qvAnchorStyle::Right);
    SetRelativePosition({});
}

void qvDragHandle::OnMouseDown(qvMouseEventArgs* args) {
    if (qvControl* moved = Parent()) {
        GetRootContainer()->BringToFront();
        moved->BringToFront();
        args->Use();
        Plane plane(moved->transform()->TransformDirection(Vector3::Back()), moved->transform()->Position());
        if (std::optional<float> distance = plane.Meet(args->Ray)) m_lastPosition = args->Ray.PointAt(*distance);
    }
    qvControl::OnMouseDown(args);
}

void qvDragHandle::OnMouseMove(qvMouseEventArgs* args) {
    args->Use();
    if (qvControl* moved = Parent(); moved && HasFlag(args->Buttons, qvMouseButtons::Left)) {
        // Passes through the last point held and faces the camera, so the pointer's ray is met at
        // the depth of the grip.
        Plane plane(GetCamera()->transform()->TransformDirection(Vector3::Back()), m_lastPosition);
        if (std::optional<float> distance = plane.Meet(args->Ray)) {
            float pixel = moved->PixelsToUnits();
            Vector3 point = Quantize(args->Ray.PointAt(*distance), pixel);
            moved->transform()->SetPosition(Quantize(point - m_lastPosition + moved->transform()->Position(), pixel));
            // The quantized point is stored, not the raw one, so the next step starts from what
            // the parent has really followed.
            m_lastPosition = point;
        }
    }
    qvControl::OnMouseMove(args);
}

void qvDragHandle::OnMouseUp(qvMouseEventArgs* args) {
    qvControl::OnMouseUp(args);
    if (Parent()) Parent()->MakePixelPerfect();
}
