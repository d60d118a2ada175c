/*
 * Converts between two ways of placing a control: the transform holds its pivot in units with y
 * upward, while relative positions count pixels from an upper-left corner with y downward.
 * SetPosition and SetRelativePosition end in MoveTo, which passes a real move on to
 * OnPositionChanged. SetSize leads to OnSizeChanged, after which the control's layout and its
 * children follow. The layout object is made on demand, and suspending or resuming it reaches the
 * whole tree below. The last part turns the same pixel rectangle into world corners, bounds, a
 * screen rectangle and clipping planes.
 */
#include "engine/gfx/Camera.h"
#include "engine/gfx/Display.h"
#include "engine/math/Mathf.h"
#include "guikit/qvControl.h"
#include "guikit/qvControlAnchorLayout.h"
#include "guikit/qvGUIManager.h"
#include "guikit/qvGame.h"
#include "guikit/qvPivotExtensions.h"
#include "guikit/qvRectOffset.h"
#include "guikit/qvVectorExtensions.h"

// --- Place ---

float qvControl::PixelsToUnits() const { return GetManager() ? GetManager()->PixelsToUnits() : 0.0026f; }

// The upper-left corner in pixels, still with y upward, measured from the parent transform. A
// control of 100 by 40 with its pivot in the middle and its transform at zero gives (-50, 20).
Vector3 qvControl::Position() const {
    return transform()->LocalPosition() / PixelsToUnits() + TransformToUpperLeft(pivot, size);
}

void qvControl::SetPosition(Vector3 position) { setPositionInternal(position); }

// The inverse of Position(): steps from the corner to the pivot first and turns pixels into units
// last.
void qvControl::setPositionInternal(Vector3 position) {
    MoveTo((position + UpperLeftToTransform(pivot, size)) * PixelsToUnits());
}

void qvControl::MoveTo(Vector3 localPosition) {
    // Without this test, setting the same place again would raise the version, reset the layout
    // and call the listeners.
    if ((localPosition - transform()->LocalPosition()).SqrMagnitude() == 0) return;
    transform()->SetLocalPosition(localPosition);
    m_cachedPosition = localPosition;
    OnPositionChanged();
}

// Below a parent control, both corners are compared in the parent's space and y is flipped: a
// parent corner at (-100, 50) and a child corner at (-90, 30) give (10, 20). A control without a
// parent control is measured in the world from the screen's corner instead.
Vector3 qvControl::RelativePosition() {
    if (!transform()->Parent()) return {};
    if (m_parent) {
        Vector3 position = Position() - TransformToUpperLeft(m_parent->pivot, m_parent->size);
        return {position.x, -position.y, position.z};
    }
    qvGUIManager* manager = GetManager();
    if (!manager) {
        Log::Error("Cannot get position: View not found");
        return {};
    }
    Vector3 corner = transform()->Position() + TransformToUpperLeft(pivot, size) * PixelsToUnits();
    Vector3 offset = (corner - manager->GetCorners()[0]) / PixelsToUnits();
    Transform* screen = manager->transform();
    // The offset is projected on the screen's own axes, so a turned screen gives the same result.
    // Whole pixels hide the rounding errors of world coordinates, and z is left at zero.
    return {Mathf::Round(Vector3::Dot(offset, screen->Right())), Mathf::Round(-Vector3::Dot(offset, screen->Up()))};
}

void qvControl::SetRelativePosition(Vector3 position) {
    if (!transform()->Parent()) {
        Log::Error("Cannot set relative position without a parent Transform.");
        return;
    }
    if ((position - RelativePosition()).SqrMagnitude() == 0) return;
    Vector3 upward(position.x, -position.y, position.z);
    if (m_parent) {
        setPositionInternal(upward + TransformToUpperLeft(m_parent->pivot, m_parent->size));
        return;
    }
    qvGUIManager* manager = GetManager();
    if (!manager) {
        Log::Error("Cannot get position: View not found");
        return;
    }
    float pixel = PixelsToUnits();
    // Adds up in the world: the screen's corner, the wanted offset turned into the screen's
    // directions, and the step from the control's corner to its pivot. MoveTo takes a local
    // position, hence the way back through the parent.
    Vector3 world = manager->GetCorners()[0] + manager->transform()->TransformDirection(upward * pixel) +
                    UpperLeftToTransform(pivot, size) * pixel;
    MoveTo(transform()->Parent()->InverseTransformPoint(world));
}

// Adds the offsets up to the topmost control: (10, 20) inside a parent at (100, 50) gives (110,
// 70).
Vector2 qvControl::GetAbsolutePosition() {
    return Vector2(RelativePosition()) + (m_parent ? m_parent->GetAbsolutePosition() : Vector2());
}

// The layout is reset before the listeners run, so they meet anchors that fit the new place. Moves
// made by the layout itself do not reset it, because ResetLayout returns while a layout is
// suspended or under way.
void qvControl::OnPositionChanged() {
    updateVersion();
    InvalidateManager();
    ResetLayout();
    PositionChanged(this, Position());
}

// --- Size ---

void qvControl::SetSize(Vector2 value) {
    // The maximum is applied last and therefore wins over a larger minimum: a minimum of 50 with a
    // maximum of 30 gives 30. A maximum of zero sets no limit on that axis.
    value = Vector2::Max(CalculateMinimumSize(), value);
    if (maxSize.x > 0) value.x = std::min(value.x, maxSize.x);
    if (maxSize.y > 0) value.y = std::min(value.y, maxSize.y);
    // Tiny changes are dropped: from 100 by 20, a size of 101 by 20 is ignored (1), while 101 by
    // 21 is taken (2).
    if ((value - size).SqrMagnitude() <= 1) return;
    size = value;
    OnSizeChanged();
}

void qvControl::SetMinimumSize(Vector2 value) { Change(minSize, Vector2::Max(RoundToInt(value), {})); }
// Negative parts become zero, which SetSize reads as no limit.
void qvControl::SetMaximumSize(Vector2 value) { Change(maxSize, Vector2::Max(RoundToInt(value), {})); }

static bool IsCentred(qvAnchorStyle style) {
    return (style & (qvAnchorStyle::CenterHorizontal | qvAnchorStyle::CenterVertical)) != qvAnchorStyle::None;
}

// The layout is reset to the new size unless it still has a request pending. A centred control
// must also move at once, since a new size shifts its middle.
void qvControl::AnchorNewSize() {
    ensureLayoutExists();
    if (!layout->HasPendingLayoutRequest()) ResetLayout();
    if (IsCentred(anchorStyle)) PerformLayout();
}

void qvControl::OnSizeChanged() {
    Invalidate();
    AnchorNewSize();
    raiseSizeChangedEvent();
    // The copy holds references, so handlers that add or remove children during the loop neither
    // upset it nor free a child in use.
    std::vector<Ref<qvControl>> children = m_controls;
    for (qvControl* child : children)
        if (child) child->PerformLayout();
}

// Keeps the upper-left corner and the children where they are seen. Going from the upper-left
// corner to the middle of a 100 by 40 control gives a shift of (-50, 20): the transform moves by
// (50, -20), and the children, which hang on it, move by (-50, 20) to make up for that.
void qvControl::SetPivot(qvPivotPoint value) {
    if (pivot == value) return;
    Vector3 before = Position();
    pivot = value;
    Vector3 shift = Position() - before;
    SuspendLayout();
    setPositionInternal(before);
    for (qvControl* child : m_controls) child->SetPosition(child->Position() + shift);
    ResumeLayout();
    OnPivotChanged();
}

void qvControl::OnPivotChanged() {
    Invalidate();
    ensureLayoutExists();
    if (IsCentred(anchorStyle)) {
        ResetLayout();
        PerformLayout();
    }
    PivotChanged(this, pivot);
}

// --- Containers ---

void qvControl::TakeHalfOfScreen() {
    // A control that already has a size, or has no manager, is left alone. On a camera of 1920 by
    // 1080 pixels the others become 960 by 540.
    Camera* camera = size == Vector2() && GetManager() ? GetCamera() : nullptr;
    if (!camera) return;
    SuspendLayout();
    SetSize(Vector2(camera->PixelWidth() / 2, camera->PixelHeight() / 2));
    ResumeLayout();
}

void qvControl::FitToContents() {
    if (Controls().empty()) return;
    Vector2 extent;
    // The extent starts at zero, so children that lie wholly left of or above the corner add
    // nothing. Children ending at (80, 30) and (60, 50) give 80 by 50 before the padding.
    for (qvControl* child : Controls()) extent = Vector2::Max(extent, Vector2(child->RelativePosition()) + child->size);
    SetSize(extent + Vector2(GetClipPadding().right, GetClipPadding().bottom));
}

void qvControl::CenterChildControls() {
    if (Controls().empty()) return;
    Vector2 min(3.4028235e38f, 3.4028235e38f), max = -min;
    for (qvControl* child : Controls()) {
        Vector2 corner = child->RelativePosition();
        min = Vector2::Min(min, corner);
        max = Vector2::Max(max, corner + child->size);
    }
    // Moves the children as one block and keeps their distances. In a width of 200, children
    // spanning 10 to 110 get (200 - 100) / 2 - 10 = 40 and then span 50 to 150.
    Vector2 offset = (size - (max - min)) * 0.5f - min;
    for (qvControl* child : Controls()) child->SetRelativePosition(Vector2(child->RelativePosition()) + offset);
}

// --- Anchors ---

qvAnchorStyle qvControl::Anchor() {
    ensureLayoutExists();
    return anchorStyle;
}

void qvControl::SetAnchor(qvAnchorStyle value) {
    if (anchorStyle == value) return;
    anchorStyle = value;
    OnAnchorChanged();
}

// Listeners are told after a centred control has moved, so they see its final place.
void qvControl::OnAnchorChanged() {
    ResetLayout();
    if (IsCentred(anchorStyle)) PerformLayout();
    AnchorChanged(this, anchorStyle);
    Invalidate();
}

// May be called again at no harm: an existing layout is only attached anew. Without one, an anchor
// of None becomes top left before the layout is built from it. The children get theirs too.
void qvControl::ensureLayoutExists() {
    if (layout) {
        layout->Attach(this);
    } else {
        if (anchorStyle == qvAnchorStyle::None) anchorStyle = qvAnchorStyle::Top | qvAnchorStyle::Left;
        layout = New<AnchorLayout>(this);
    }
    for (qvControl* child : m_controls)
        if (child) child->ensureLayoutExists();
}

// The flag refuses a nested pass and also makes IsLayoutSuspended() true, so that moves made
// during the pass do not reset the anchors they come from.
void qvControl::PerformLayout() {
    if (m_shutdownInProgress || m_isDisposing || m_performingLayout) return;
    // Clears the flag on every way out, an exception included; if it stayed set, later layouts
    // would be refused.
    struct Ending {
        bool& performingLayout;
        ~Ending() { performingLayout = false; }
    } ending{m_performingLayout};
    m_performingLayout = true;
    ensureLayoutExists();
    layout->PerformLayout();
    // What players see while they play stands on a grid.
    if (GetManager() && qvGame::IsHud(*GetManager())) {
        updateVersion();
        layout->RoundPlace(3);
    }
    Invalidate();
}

// Force overrides a suspended or running layout, but not a shutdown, and it is not handed on to
// the children.
void qvControl::ResetLayout(bool recursive, bool force) {
    if (m_shutdownInProgress) return;
    if (!force && (IsLayoutSuspended() || (layout && layout->IsPerformingLayout()))) return;
    if (layout) {
        layout->Attach(this);
        layout->Reset(true);
    } else {
        layout = New<AnchorLayout>(this);
    }
    if (!recursive) return;
    for (qvControl* child : m_controls)
        if (child) child->ResetLayout();
}

// Reaches all controls below, so each call needs a ResumeLayout on the same control.
void qvControl::SuspendLayout() {
    ensureLayoutExists();
    layout->SuspendLayout();
    for (qvControl* child : m_controls) child->SuspendLayout();
}

void qvControl::ResumeLayout() {
    ensureLayoutExists();
    layout->ResumeLayout();
    for (qvControl* child : m_controls) child->ResumeLayout();
}

bool qvControl::IsLayoutSuspended() const {
    return m_performingLayout || ForceSuspendLayout || (layout && layout->IsLayoutSuspended());
}
bool qvControl::IsPerformingLayout() const { return m_performingLayout || (layout && layout->IsPerformingLayout()); }

void qvControl::OnResolutionChanged(Vector2 previousResolution, Vector2 currentResolution) {
    updateControlHierarchy();
    // Scales by the change in height: from 1080 to 2160 lines, a local y of 1 becomes 0.5. It
    // writes to the transform directly, because MoveTo would reset the layout and report a move.
    transform()->SetLocalPosition(transform()->LocalPosition() * (previousResolution.y / currentResolution.y));
    m_cachedPosition = transform()->LocalPosition();
    Vector3 before = RelativePosition();
    ensureLayoutExists();
    if (IsCentred(anchorStyle) || HasFlag(anchorStyle, qvAnchorStyle::Proportional)) PerformLayout();
    ResolutionChangedPostLayout(this, before, RelativePosition());
    Signal("OnResolutionChanged", {this, previousResolution, currentResolution});
    Invalidate();
}

// --- In the world ---

std::array<Vector3, 4> qvControl::CornersOf(Vector2 scale) const {
    // The order is upper left, upper right, lower left, lower right, and GetCenter and
    // GetClippingPlanes rely on it. The scale works from the middle: 1.5 on a width of 100 reaches
    // 25 pixels further on either side.
    Vector3 center = TransformToCenter(pivot, size);
    Vector2 half = size * scale * 0.5f;
    const Matrix4& toWorld = transform()->LocalToWorld();
    auto corner = [&](float x, float y) {
        return toWorld.MultiplyPoint((center + Vector3(x * half.x, y * half.y)) * PixelsToUnits());
    };
    return {corner(-1, 1), corner(1, 1), corner(-1, -1), corner(1, -1)};
}

Vector3 qvControl::PointInWorld(Vector2 fromUpperLeft) const {
    Vector3 place = TransformToUpperLeft(pivot, size) + Vector3(fromUpperLeft.x, -fromUpperLeft.y);
    return transform()->TransformPoint(place * PixelsToUnits());
}

const std::array<Vector3, 4>& qvControl::GetCorners() { return m_corners = CornersOf({1, 1}); }

Vector3 qvControl::GetCenter() {
    GetCorners();
    return (m_corners[0] + m_corners[3]) * 0.5f;
}

Bounds qvControl::GetBounds() {
    std::array<Vector3, 4> corners = CornersOf(IsInteractive() ? hotZoneScale : Vector2(1, 1));
    // Starts as a point at the first corner; starting from empty bounds would enclose the origin
    // as well.
    Bounds bounds(corners[0], {});
    for (Vector3 corner : corners) bounds.Encapsulate(corner);
    return bounds;
}

Rect qvControl::GetScreenRect() {
    Vector2 min(3.4028235e38f, 3.4028235e38f), max = -min;
    for (Vector3 corner : GetCorners()) {
        Vector2 point = GetCamera()->WorldToScreen(corner);
        min = Vector2::Min(min, point);
        max = Vector2::Max(max, point);
    }
    // Screen points count upward from the bottom, the rectangle downward from the top: on a
    // display 1080 high, a highest point of 900 gives a y of 180.
    return {min.x, Display::Height() - max.y, max.x - min.x, max.y - min.y};
}

const std::array<Plane, 4>& qvControl::GetClippingPlanes() {
    GetCorners();
    Vector3 right = transform()->Right(), up = transform()->Up();
    // The planes face inward, in the order left, right, bottom, top. The edges below must keep
    // that order, so that each padding moves its own side.
    m_clippingPlanes = {Plane(right, m_corners[0]), Plane(-right, m_corners[1]), Plane(up, m_corners[2]),
                        Plane(-up, m_corners[0])};
    const qvRectOffset& padding = GetClipPadding();
    const int edges[] = {padding.left, padding.right, padding.bottom, padding.top};
    for (int i = 0; i < 4; ++i) m_clippingPlanes[i].distance -= static_cast<float>(edges[i]) * PixelsToUnits();
    return m_clippingPlanes;
}

const qvRectOffset& qvControl::GetClipPadding() const {
    static constexpr qvRectOffset kEmpty;
    return kEmpty;
}

Vector3 qvControl::getScaledDirection(Vector3 direction) const {
    Vector3 scale = GetManager() ? GetManager()->transform()->LocalScale() : Vector3::One();
    return Vector3::Scale(transform()->TransformDirection(direction), scale);
}

// Takes an offset in pixels with y downward: (10, 5) leads 10 pixels right and 5 down along the
// control's own axes.
Vector3 qvControl::transformOffset(Vector3 offset) const {
    return (getScaledDirection(Vector3::Right()) * offset.x + getScaledDirection(Vector3::Down()) * offset.y) *
           PixelsToUnits();
}
