/*
 * Lets one control be chosen and carried about with the pointer. A drag notes its starting point,
 * follows the pointer and, if it ends in a forbidden area or on another control, goes back to the
 * start. The control reports being chosen through onClick and each change of place through
 * onMoved, and leaves it to the listeners to act on that. Both tests for a bad place compare areas
 * on the screen, not local positions.
 */
#include "online/UISettingDragObject.h"

#include "engine/widgets/CanvasGroup.h"
#include "engine/widgets/LayoutRect.h"
#include "input/Fingers.h"

CLASS(UISettingDragObject, UIElementBase, m_IconBtn, m_IconStick);

void UISettingDragObject::OnAwake() {
    // Rect and SetTransparent use these pointers without a test, so they can be called only after
    // this has run.
    m_SelfTrans = GetComponent<LayoutRect>();
    canvasGroup = GetComponent<CanvasGroup>();
}

// However faint it is in the game, here it can be seen.
void UISettingDragObject::SetTransparent(float transparent) {
    // The true value is kept and only the picture is limited: a control set to 0 shows at 0.1 here
    // but is still saved as 0.
    m_Transparent = transparent;
    canvasGroup->SetAlpha(std::clamp(transparent, 0.1f, 1.0f));
}

void UISettingDragObject::ShowAsStick(bool isStick) {
    // A control that lacks either picture keeps its look.
    if (!m_IconBtn || !m_IconStick) return;
    m_IconBtn->SetActive(!isStick);
    m_IconStick->SetActive(isStick);
}

void UISettingDragObject::OnPointerClick(const PointerEvent&) { onClick(this); }

void UISettingDragObject::OnBeginDrag(const PointerEvent&) {
    onClick(this);  // what is moved is also what the other buttons change
    m_StartPoint = transform()->LocalPosition();
}

// The middle follows the pointer.
void UISettingDragObject::OnDrag(const PointerEvent& event) {
    const std::optional<Vector2> point = m_SelfTrans->ParentRect()->ScreenToLocal(event.position);
    if (!point) return;
    // The local position is that of the pivot, not of the middle. With a pivot of (0, 0) and a
    // size of 100 by 100 the offset is (-50, -50), which brings the middle under the pointer.
    const Vector2 offset = (m_SelfTrans->pivot - Vector2(0.5f, 0.5f)) * m_SelfTrans->Size();
    transform()->SetLocalPosition(Vector3(*point + offset));
    onMoved();
}

void UISettingDragObject::OnEndDrag(const PointerEvent&) {
    if (!IsInLimitAreaList() && !IsOnAnother()) return;
    transform()->SetLocalPosition(m_StartPoint);
    // Tells the listeners of the way back too, or what they placed over the control would stay
    // where it was dropped.
    onMoved();
}

bool UISettingDragObject::IsInLimitAreaList() const {
    const std::optional<::Rect> area = m_SelfTrans->ScreenArea();
    if (!area) return false;
    const Vector2 lower(area->x, area->y), upper(area->x + area->width, area->y + area->height);
    const Vector2 corners[] = {lower, {lower.x, upper.y}, upper, {upper.x, lower.y}};
    return std::ranges::any_of(m_LimitRectTransList, [&](const LayoutRect* forbidden) {
        // A single corner inside a single area is enough.
        return std::ranges::any_of(corners, [&](Vector2 corner) { return forbidden->Contains(corner); });
    });
}

// A thumb would press both.
bool UISettingDragObject::IsOnAnother() const {
    const std::optional<::Rect> area = m_SelfTrans->ScreenArea();
    if (!area) return false;
    std::vector<::Rect> taken = ThumbRoom::FixedControls();
    for (const Transform* place : transform()->Parent()->Children()) {
        const auto* other = place->GetComponent<UISettingDragObject>();
        // Controls that aren't shown take up no room.
        if (!other || other == this || !other->gameObject()->IsActive()) continue;
        if (const std::optional<::Rect> its = other->Rect().ScreenArea()) taken.push_back(*its);
    }
    return std::ranges::any_of(taken, [&](const ::Rect& other) {
        constexpr float kCorner = 0.25f;  // of the smaller one: round ones don't touch there
        const Vector2 shared = Vector2::Min(area->Max(), other.Max()) - Vector2::Max(area->Min(), other.Min());
        const float smaller = std::min(area->width * area->height, other.width * other.height);
        // Both sides are tested, since two negative ones would multiply to a positive area. If the
        // smaller one covers 100 by 100, a shared 60 by 40 (2400) is allowed and 60 by 50 (3000)
        // is not, the limit being 2500.
        return shared.x > 0 && shared.y > 0 && shared.x * shared.y > kCorner * smaller;
    });
}
