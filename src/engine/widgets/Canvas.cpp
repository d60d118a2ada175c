/*
 * Keeps the widgets below an outermost canvas arranged, collected and drawn. Update fits the
 * canvas to its camera, compares the tree with the nodes of the last collection, arranges layouts
 * if something differs, and hands a fresh widget list to the CanvasRenderer when the picture is
 * stale. A canvas within another one skips all this and only alters the surroundings that are
 * passed down to its widgets. Pointer queries walk the collected lists from front to back, so they
 * follow the order last shown.
 */
#include "engine/widgets/Canvas.h"

#include "engine/gfx/Camera.h"
#include "engine/widgets/CanvasRenderer.h"
#include "engine/widgets/CanvasScaler.h"
#include "engine/widgets/LayoutGroup.h"
#include "engine/widgets/Widget.h"

CLASS(Canvas, WidgetBranch, camera, sortingOrder);
LATE_FRAME_ORDER(Canvas, LateFrameOrder::Gui);

namespace {
// Before the camera, in units of the world. What is drawn there has no depth.
constexpr float kDistance = 10;
std::vector<Canvas*> s_canvases;
}  // namespace

void Canvas::SetSortingOrder(int order) {
    sortingOrder = order;
    MarkChanged();
}

bool Canvas::IsWithinAnother() const {
    const Transform* parent = transform()->Parent();
    // Starts at the parent's object, so that the canvas doesn't find itself.
    return parent && parent->gameObject()->GetComponentInParent<Canvas>();
}

Rect Canvas::AreaOf(const LayoutRect& rect) const {
    Matrix4 toCanvas = transform()->WorldToLocal() * rect.transform()->LocalToWorld();
    Rect local = rect.LocalRect();
    // All four corners count, since turning can make any of them the outermost: a square from -1
    // to 1, turned by 45 degrees, reaches from about -1.41 to 1.41.
    Vector2 min = toCanvas.MultiplyPoint(local.Min()), max = min;
    for (Vector2 corner : {Vector2(local.XMax(), local.y), Vector2(local.x, local.YMax()), local.Max()}) {
        Vector2 point = toCanvas.MultiplyPoint(corner);
        min = Vector2::Min(min, point);
        max = Vector2::Max(max, point);
    }
    return Rect::FromMinMax(min, max);
}

void Canvas::MoveToWholePixels(Matrix4& place) const {
    if (std::abs(place(0, 0) - 1) > 1e-3f || std::abs(place(1, 1) - 1) > 1e-3f || std::abs(place(0, 1)) > 1e-3f) return;
    Rect whole = OwnRect()->LocalRect();
    // Rounds the distance from the canvas's edge, not from its pivot, which may lie between two
    // pixels. With 2 pixels per unit, an edge at -100 and a place at -39.8, the distance is 120.4
    // pixels; rounded to 120 it puts the place at -40.
    auto move = [this](float& at, float edge) {
        at = std::round((at - edge) * m_pixelsPerUnit) / m_pixelsPerUnit + edge;
    };
    move(place(0, 3), whole.x);
    move(place(1, 3), whole.y);
}

void Canvas::Apply(WidgetSurroundings& surroundings) const {
    surroundings.isVisible &= IsEnabled();
    // With order 0 the canvas keeps the order, clipping and tint that come from above.
    if (sortingOrder == 0) return;
    surroundings.order = sortingOrder;
    // What rises above the rest is neither cut off by what it rises from nor coloured like it.
    surroundings.isClipped = false;
    // The alpha stays, so a group that fades what lies above fades this canvas too.
    surroundings.tint = {1, 1, 1, surroundings.tint.a};
}

void Canvas::WhenCreated() {
    // FillView and Update use OwnRect without asking whether it is there.
    if (!OwnRect()) gameObject()->AddComponent<LayoutRect>();
    if (!IsWithinAnother()) FillView();
}

void Canvas::WhenEnabled() {
    s_canvases.push_back(this);
    MarkChanged();
}

void Canvas::WhenDisabled() {
    std::erase(s_canvases, this);
    Forget();
    // The renderer still has its last mesh, so it must be switched off. OwnRenderer enables it
    // again at the next showing.
    if (auto* renderer = GetComponent<CanvasRenderer>()) renderer->SetEnabled(false);
    MarkChanged();
}

LayoutRect* Canvas::OwnRect() const { return GetComponent<LayoutRect>(); }

CanvasRenderer* Canvas::OwnRenderer() {
    auto* renderer = GetComponent<CanvasRenderer>();
    if (!renderer) renderer = gameObject()->AddComponent<CanvasRenderer>();
    if (!renderer->IsEnabled()) renderer->SetEnabled(true);
    return renderer;
}

void Canvas::Update() {
    if (IsWithinAnother()) return;
    FillView();
    size_t next = 0;
    FindChanges(*transform(), next);
    // If the walk matched fewer nodes than were collected, objects at the end have gone, which no
    // comparison on the way could notice.
    m_isLayoutStale |= next != m_nodes.size();
    if (m_isLayoutStale) {
        LayoutGroup::ArrangeAll(*transform());
        m_isPictureStale = true;
    }
    // Cleared only after arranging, so marks set by the arranging itself don't cause another round
    // in the next frame.
    m_isLayoutStale = false;
    if (!m_isPictureStale && m_seenChanges == s_changes) return;
    m_isPictureStale = false;
    m_seenChanges = s_changes;
    Collect();
    OwnRenderer()->Show(*this, m_widgets);
}

void Canvas::FillView() {
    if (!camera) return;
    Vector2 pixels = camera->PixelRect().Size();
    auto* scaler = GetComponent<CanvasScaler>();
    float pixelsPerUnit = scaler ? scaler->PixelsPerUnit(pixels) : 1;
    LayoutRect& rect = *OwnRect();
    // The size is in units: a view of 1920 x 1080 pixels at 1.5 pixels per unit gives 1280 x 720.
    rect.SetSize(pixels / pixelsPerUnit);

    Vector3 bottom = camera->ViewportToWorld({0.5f, 0, kDistance}), top = camera->ViewportToWorld({0.5f, 1, kDistance});
    // Makes the rectangle's height span the view at kDistance: 720 units over a distance of 9 in
    // the world give 0.0125. A view without height gives 0 instead of a division by zero.
    float scale = rect.Height() > 0 ? Vector3::Distance(bottom, top) / rect.Height() : 0;
    Vector3 place = camera->ViewportToWorld({rect.pivot.x, rect.pivot.y, kDistance});
    Quaternion rotation = camera->transform()->Rotation();
    Transform& own = *transform();
    // Left alone when nothing differs, because FindChanges asks for a new picture when a transform
    // has changed.
    if (own.Position() != place || own.Rotation() != rotation) own.SetPositionAndRotation(place, rotation);
    if (own.LocalScale().x != scale) own.SetLocalScale({scale, scale, scale});

    if (pixelsPerUnit == m_pixelsPerUnit) return;
    m_pixelsPerUnit = pixelsPerUnit;
    m_isLayoutStale = true;
    for (Widget* widget : m_widgets)
        if (widget) widget->MarkChanged();
}

// Must visit active objects in the same order as CollectFrom, as next is the place in m_nodes
// where this object is expected. If A, B and C were collected and B is now inactive, C meets B's
// entry and the layout becomes stale.
void Canvas::FindChanges(const Transform& at, size_t& next) {
    if (m_isLayoutStale || !at.gameObject()->IsActiveSelf()) return;
    if (next == m_nodes.size() || m_nodes[next].transform.Identity() != &at) {
        m_isLayoutStale = true;
        return;
    }
    ++next;
    m_isPictureStale |= at.HasChanged();
    for (const Transform* child : at.Children()) FindChanges(*child, next);
}

void Canvas::Forget() {
    for (const Node& node : m_nodes)
        if (node.rect.Identity() && node.rect->m_canvas == this) node.rect->m_canvas = nullptr;
    m_nodes.clear();
    m_widgets.clear();
}

void Canvas::Collect() {
    Forget();
    CollectFrom(*transform(), {});
    // Stable, so that widgets of equal order stay in tree order, with children above their
    // parents.
    std::ranges::stable_sort(m_widgets, {}, [](const Ref<Widget>& widget) { return widget->m_surroundings.order; });
}

// The surroundings come as a copy: what a branch changes reaches its children, but not its
// siblings.
void Canvas::CollectFrom(Transform& at, WidgetSurroundings surroundings) {
    if (!at.gameObject()->IsActiveSelf()) return;
    at.ClearChanged();
    m_nodes.push_back({&at, nullptr});
    // The widget takes its surroundings after this loop, so a group or canvas on the same object
    // affects it wherever it stands among the components.
    for (const Ref<Component>& component : at.gameObject()->Components()) {
        if (auto* branch = As<WidgetBranch>(component.Get())) branch->Apply(surroundings);
        if (auto* rect = As<LayoutRect>(component.Get())) m_nodes.back().rect = rect;
    }
    if (LayoutRect* rect = m_nodes.back().rect) {
        rect->NoteMove();
        rect->m_canvas = this;
        if (auto* widget = As<Widget>(rect); widget && widget->IsEnabled() && surroundings.isVisible) {
            widget->m_surroundings = surroundings;
            m_widgets.push_back(widget);
        }
    }
    for (Transform* child : at.Children()) CollectFrom(*child, surroundings);
}

Widget* Canvas::WidgetAt(Vector2 screenPoint) {
    Widget* topmost = nullptr;
    VisitWidgetsAt(screenPoint, [&](Widget* widget) {
        topmost = widget;
        return false;
    });
    return topmost;
}

std::vector<Widget*> Canvas::WidgetsAt(Vector2 screenPoint) {
    std::vector<Widget*> found;
    VisitWidgetsAt(screenPoint, [&](Widget* widget) {
        found.push_back(widget);
        return true;
    });
    return found;
}

template <class Visit>
void Canvas::VisitWidgetsAt(Vector2 screenPoint, Visit visit) {
    std::vector<const Canvas*> canvases;
    // Inner canvases are left out, as their widgets are already in the list of the outermost one.
    for (const Canvas* canvas : s_canvases)
        if (canvas->camera && canvas->camera->IsActive() && !canvas->IsWithinAnother()) canvases.push_back(canvas);
    std::ranges::stable_sort(
        canvases, {}, [](const Canvas* canvas) { return std::pair(canvas->camera->depth, canvas->sortingOrder); });
    for (auto canvas = canvases.rbegin(); canvas != canvases.rend(); ++canvas)
        if (!(*canvas)->VisitOwnWidgetsAt(screenPoint, visit)) return;
}

template <class Visit>
bool Canvas::VisitOwnWidgetsAt(Vector2 screenPoint, Visit visit) const {
    std::optional<Vector2> onCanvas = OwnRect()->ScreenToLocal(screenPoint, camera);
    // The point doesn't fall on this canvas; true lets the search go on to those behind.
    if (!onCanvas) return true;
    for (auto at = m_widgets.rbegin(); at != m_widgets.rend(); ++at) {
        Widget* widget = *at;
        if (!widget || !widget->takesPointers || !widget->IsActive()) continue;
        const WidgetSurroundings& surroundings = widget->m_surroundings;
        // The clip is in the canvas's coordinates, hence onCanvas; the widget's rectangle and
        // IsHit need the point in its own.
        if (!surroundings.takesPointers || (surroundings.isClipped && !surroundings.clip.Contains(*onCanvas))) continue;
        std::optional<Vector2> local = widget->ScreenToLocal(screenPoint, camera);
        if (local && widget->LocalRect().Contains(*local) && widget->IsHit(*local) && !visit(widget)) return false;
    }
    return true;
}
