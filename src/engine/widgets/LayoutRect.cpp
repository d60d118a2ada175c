/*
 * Computes rectangles from anchors, pivot and size and keeps the transforms in step with them.
 * Place writes a position to the transform and remembers it; NoteMove compares the two later and
 * takes over a move made from outside. Changes of anchors, pivot, offsets or size go through
 * Change, which reads such moves first, then edits, and then places the rectangle and, where
 * needed, those below it.
 */
#include "engine/widgets/LayoutRect.h"

#include "engine/gfx/Camera.h"
#include "engine/widgets/Canvas.h"

CLASS(LayoutRect, Component, anchorMin, anchorMax, pivot, anchoredPosition, size);

namespace {
template <class Visit>
void VisitChildRects(const Component& parent, Visit visit) {
    for (Transform* child : parent.transform()->Children())
        if (auto* rect = child->gameObject()->GetComponent<LayoutRect>()) visit(*rect);
}
}  // namespace

LayoutRect* LayoutRect::ParentRect() const {
    Transform* parent = transform()->Parent();
    if (parent == m_parentTransform) return m_parentRect;
    m_parentTransform = parent;
    return m_parentRect = parent ? parent->gameObject()->GetComponent<LayoutRect>() : nullptr;
}

Canvas* LayoutRect::RootCanvas() const {
    Canvas* root = nullptr;
    // Goes on to the top, so that of nested canvases the outermost is returned.
    for (const Transform* at = transform(); at; at = at->Parent())
        if (auto* canvas = at->gameObject()->GetComponent<Canvas>()) root = canvas;
    return root;
}

Vector2 LayoutRect::Size() const {
    if (anchorMin == anchorMax) return size;
    const LayoutRect* parent = ParentRect();
    // With anchors at 0 and 1 in a parent 800 wide, a size of -40 gives 760. The parent's size may
    // depend on its own parent in the same way.
    return parent ? parent->Size() * (anchorMax - anchorMin) + size : size;
}

Rect LayoutRect::LocalRect() const {
    Vector2 whole = Size();
    return {whole * pivot * -1, whole};
}

// The point of the parent, relative to its pivot, from which the anchored position counts.
Vector2 LayoutRect::AnchorPoint() const {
    const LayoutRect* parent = ParentRect();
    if (!parent) return {};
    // Between differing anchors, the point lies at the same part as the pivot within the
    // rectangle. In a parent 800 wide with its pivot at 0.5, anchors of 0 and 1 and a pivot of 1
    // give 800 * (1 - 0.5) = 400.
    Vector2 part = anchorMin + (anchorMax - anchorMin) * pivot;
    return parent->Size() * (part - parent->pivot);
}

void LayoutRect::WhenCreated() {
    if (!m_isPlaced) Place();
}

void LayoutRect::Place() {
    if (LayoutRect* parent = ParentRect(); parent && !parent->m_isPlaced) parent->Place();
    m_isPlaced = true;
    m_placeParent = transform()->Parent();
    m_place = AnchorPoint() + anchoredPosition;
    Vector3 before = transform()->LocalPosition();
    // Writes only a real difference, and keeps the depth that the transform has.
    if (before.x != m_place.x || before.y != m_place.y) transform()->SetLocalPosition({m_place.x, m_place.y, before.z});
}

// Takes over what others did to the transform.
void LayoutRect::NoteMove() {
    if (!m_isPlaced) return;
    Vector2 place = transform()->LocalPosition();
    if (place.x == m_place.x && place.y == m_place.y && transform()->Parent() == m_placeParent) return;
    m_place = place;
    m_placeParent = transform()->Parent();
    anchoredPosition = place - AnchorPoint();
}

// Has to run before the parent's size changes: anchored positions are worked out from the present
// size, and a later look would mix an old place with a new size. It goes deeper only below
// children that stretch, since the others keep their size.
void LayoutRect::NoteMovesBelow() {
    VisitChildRects(*this, [](LayoutRect& child) {
        child.NoteMove();
        if (child.anchorMin != child.anchorMax) child.NoteMovesBelow();
    });
}

void LayoutRect::PlaceChildren() {
    VisitChildRects(*this, [](LayoutRect& child) {
        if (!child.m_isPlaced) return;
        child.Place();
        if (child.anchorMin == child.anchorMax) return;
        child.PlaceChildren();
        child.WhenResized();
    });
}

template <class Edit>
void LayoutRect::Change(Edit edit) {
    NoteMove();
    NoteMovesBelow();
    Vector2 sizeBefore = Size(), pivotBefore = pivot;
    edit();
    Place();
    // Children hang on the transform and follow a mere move by themselves. They need new places
    // only when the size or the pivot has changed.
    if (Size() == sizeBefore && pivot == pivotBefore) return;
    PlaceChildren();
    WhenResized();
    if (m_canvas) m_canvas->MarkLayoutChanged();
}

void LayoutRect::SetSize(Vector2 wholeSize) {
    // The field counts beyond the anchors, so only the difference is added. With a whole of 760
    // and a size of -40, asking for 700 adds -60 and makes it -100.
    Vector2 added = wholeSize - Size();
    if (added != Vector2()) Change([&] { size += added; });
}

Vector2 LayoutRect::AnchoredPosition() {
    NoteMove();
    return anchoredPosition;
}

void LayoutRect::SetAnchoredPosition(Vector2 position) {
    NoteMove();
    anchoredPosition = position;
    Place();
}

void LayoutRect::SetAnchors(Vector2 min, Vector2 max) {
    Change([&] { anchorMin = min, anchorMax = max; });
}

void LayoutRect::SetPivot(Vector2 newPivot) {
    Change([&] {
        Vector2 anchorBefore = AnchorPoint(), moved = Size() * (newPivot - pivot);
        pivot = newPivot;
        // Makes up for both the pivot's way within the rectangle and the shift of the anchor
        // point. With equal anchors and a width of 100, going from 0 to 0.5 adds 50.
        anchoredPosition += anchorBefore + moved - AnchorPoint();
    });
}

void LayoutRect::SetArea(const Rect& area) {
    SetSize(area.Size());
    SetAnchoredPosition(area.Min() + area.Size() * pivot - AnchorPoint());
}

Vector2 LayoutRect::LowerOffset() { return AnchoredPosition() - size * pivot; }
Vector2 LayoutRect::UpperOffset() { return LowerOffset() + size; }

void LayoutRect::SetOffsets(Vector2 lower, Vector2 upper) {
    Change([&] {
        size = upper - lower;
        anchoredPosition = lower + size * pivot;
    });
}

std::optional<Vector2> LayoutRect::ScreenToLocal(Vector2 screenPoint, const Camera* camera) const {
    if (!camera) {
        const Canvas* canvas = m_canvas ? m_canvas : RootCanvas();
        camera = canvas ? canvas->camera.Get() : nullptr;
    }
    if (!camera) return std::nullopt;
    Ray ray = camera->ScreenToRay(screenPoint);
    const Matrix4 toLocal = transform()->WorldToLocal();
    Vector3 from = toLocal.MultiplyPoint(ray.origin), to = toLocal.MultiplyPoint(ray.origin + ray.direction);
    if (std::abs(to.z - from.z) < 1e-9f) return std::nullopt;
    // Where the ray meets the plane z = 0 of the rectangle's own space, in lengths of its
    // direction. From z -10 to -9 gives 10. A ray along the plane was turned away above, and a
    // negative distance lies behind the origin.
    float distance = from.z / (from.z - to.z);
    if (!std::isfinite(distance) || distance < 0) return std::nullopt;
    return from + (to - from) * distance;
}

bool LayoutRect::Contains(Vector2 screenPoint, const Camera* camera) const {
    std::optional<Vector2> local = ScreenToLocal(screenPoint, camera);
    return local && LocalRect().Contains(*local);
}

std::optional<Rect> LayoutRect::ScreenAreaOf(const Rect& part) const {
    const Canvas* canvas = RootCanvas();
    if (!canvas || !canvas->camera || !canvas->camera->IsActive()) return std::nullopt;
    Vector2 a = canvas->camera->WorldToScreen(transform()->TransformPoint(part.Min())),
            b = canvas->camera->WorldToScreen(transform()->TransformPoint(part.Max()));
    return Rect::FromMinMax(Vector2::Min(a, b), Vector2::Max(a, b));
}
