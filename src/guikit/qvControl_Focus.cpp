/*
 * Gives and takes the focus, and finds where a ray meets a control. Who has the focus is known to
 * qvGUIManager alone; the methods here check whether a control may have it and then ask the
 * manager. The ray methods start from MeetPlane, which gives a point on the control's endless
 * plane, and then narrow it down by clipping planes, by the hot zone or by the part along an edge.
 */
#include "engine/gfx/Camera.h"
#include "engine/math/Mathf.h"
#include "guikit/qvControl.h"
#include "guikit/qvGUIManager.h"

bool qvControl::HasFocus() const { return qvGUIManager::HasFocus(this); }
bool qvControl::ContainsFocus() const { return qvGUIManager::ContainsFocus(this); }
bool qvControl::IsCanFocus() const { return IsActive() && IsVisible(); }

void qvControl::Focus(bool allowScrolling) {
    if (!CanFocus() || HasFocus() || !IsEnabled() || !IsVisible()) return;
    qvGUIManager::SetFocus(this, allowScrolling);
    Invalidate();
}

void qvControl::Unfocus() {
    // Takes the focus from a child as well, not just from the control itself.
    if (ContainsFocus()) qvGUIManager::SetFocus(nullptr);
}

void qvControl::SetAutoFocus(bool value) {
    if (autoFocus == value) return;
    autoFocus = value;
    if (value && IsEnabled() && CanFocus()) Focus(true);
}

void qvControl::DoAutoFocus() {
    if (autoFocus && IsEnabled() && CanFocus() && IsVisible()) StartRoutine(FocusNextFrame());
}

Routine qvControl::FocusNextFrame() {
    co_await NextFrame();
    // Focus checks everything again, so a control hidden or disabled during that frame doesn't get
    // it.
    Focus(true);
}

void qvControl::OnTabKeyPressed(qvKeyEventArgs* args) {
    if (!GetManager()) return;
    std::vector<qvControl*> candidates = GetManager()->gameObject()->GetComponentsInChildren<qvControl>();
    std::erase_if(candidates, [&](const qvControl* control) {
        return control == this || control->tabIndex < 0 || !control->IsInteractive() || !control->CanFocus() ||
               !control->IsVisible();
    });
    // The args stay unused, so the key is told like any other.
    if (candidates.empty()) return;
    // Controls with the same tab index follow in the order in which they are drawn.
    std::ranges::sort(candidates, {},
                      [](const qvControl* control) { return std::pair(control->tabIndex, control->m_renderOrder); });
    if (args->Shift) std::ranges::reverse(candidates);
    auto isNext = [&](const qvControl* control) {
        return args->Shift ? control->tabIndex <= tabIndex : control->tabIndex >= tabIndex;
    };
    // From 3 among 1, 3 and 5, Tab goes to 5 and with Shift to 1. Past either end it starts over:
    // from 5 to 1, and with Shift from 1 to 5.
    auto next = std::ranges::find_if(candidates, isNext);
    (next != candidates.end() ? *next : candidates.front())->Focus(true);
    args->Use();
}

// Clicks with the left button at the control's centre as the camera sees it, so handlers get a
// point and a ray as from a real mouse. Without a camera nothing happens.
void qvControl::DoClick() {
    Camera* camera = GetCamera();
    if (!camera) return;
    Vector3 point = camera->WorldToScreen(GetCenter());
    OnClick(New<qvMouseEventArgs>(this, qvMouseButtons::Left, 1, camera->ScreenToRay(point), point, 0.0f));
}

// --- Rays ---

// Where the ray meets the control's plane.
static std::optional<Vector3> MeetPlane(const qvControl& control, const Ray& ray) {
    Plane plane(control.transform()->TransformDirection(Vector3::Back()), control.transform()->Position());
    std::optional<float> distance = plane.Meet(ray);
    return distance ? std::optional(ray.PointAt(*distance)) : std::nullopt;
}

static bool IsInside(qvControl& control, Vector3 point) {
    // A point right on a plane is outside; without planes, each point is inside.
    return std::ranges::all_of(control.GetClippingPlanes(),
                               [&](const Plane& plane) { return plane.DistanceTo(point) > 0; });
}

bool qvControl::HitTest(const Ray& ray) {
    std::optional<Vector3> point = MeetPlane(*this, ray);
    return point && (!clipChildren || IsInside(*this, *point));
}

std::optional<Vector3> qvControl::MeetHotZone(const Ray& ray) {
    std::optional<Vector3> point = MeetPlane(*this, ray);
    if (!point) return std::nullopt;
    std::array<Vector3, 4> corners = CornersOf(hotZoneScale);
    Vector3 right = corners[1] - corners[0], down = corners[2] - corners[0], at = *point - corners[0];
    float x = Vector3::Dot(at, right), y = Vector3::Dot(at, down);
    // The products are compared with squared lengths, which saves a root: 50 along an edge of 200
    // gives 10000, which lies between 0 and 40000.
    bool isInside = x >= 0 && x <= right.SqrMagnitude() && y >= 0 && y <= down.SqrMagnitude();
    return isInside ? point : std::nullopt;
}

static constexpr Vector2 kNowhere(-3.4028235e38f, -3.4028235e38f);

// How far the point is along the edge, 0 to 1.
static float PartOfEdge(Vector3 point, Vector3 from, Vector3 to, bool clamp) {
    // Divided by the squared length, as the product holds the length of the edge too: 50 along 200
    // is 10000 / 40000, or 0.25. Clamped, a point at 250 gives 1.
    float part = Vector3::Dot(point - from, to - from) / (to - from).SqrMagnitude();
    return clamp ? Mathf::Clamp01(part) : std::abs(part);
}

bool qvControl::GetHitPosition(const Ray& ray, Vector2& position, bool clamp) {
    position = kNowhere;
    std::optional<Vector3> point = MeetPlane(*this, ray);
    if (!point || (clipChildren && !IsInside(*this, *point))) return false;
    // Called for m_corners, which are read next. A part of 0.25 on a control 80 wide becomes 20.
    GetCorners();
    position = {size.x * PartOfEdge(*point, m_corners[0], m_corners[1], clamp),
                size.y * PartOfEdge(*point, m_corners[0], m_corners[2], clamp)};
    return true;
}

std::optional<float> qvControl::PartAlong(const Ray& ray, Vector3 start, Vector3 end) const {
    std::optional<Vector3> point = MeetPlane(*this, ray);
    return point ? std::optional(PartOfEdge(*point, start, end, true)) : std::nullopt;
}

Vector2 qvControl::GetHitPosition(const Ray& ray) {
    Vector2 position;
    // A miss can be told only by the position, which is then kNowhere.
    GetHitPosition(ray, position, false);
    return position;
}

Vector2 qvControl::GetHitPosition(const qvMouseEventArgs* args) {
    Vector2 position;
    GetHitPosition(args->Ray, position);
    return position;
}
