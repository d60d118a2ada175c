#include "engine/widgets/LayoutGroup.h"

#include "engine/widgets/Canvas.h"

CLASS(LayoutItem, Component, isIgnored, share);
CLASS(LayoutGroup, Component, padding, alignment, fitsWidth, fitsHeight);

static void MarkLayoutChanged(const Component& component) {
    auto* rect = component.GetComponent<LayoutRect>();
    if (Canvas* canvas = rect ? rect->RootCanvas() : nullptr) canvas->MarkLayoutChanged();
}

void LayoutItem::WhenEnabled() { MarkLayoutChanged(*this); }
void LayoutItem::WhenDisabled() { MarkLayoutChanged(*this); }
void LayoutGroup::MarkChanged() { MarkLayoutChanged(*this); }

void LayoutGroup::Rebuild() { ArrangeAll(*transform()); }

void LayoutGroup::ArrangeAll(Transform& at) {
    if (!at.gameObject()->IsActiveSelf()) return;
    auto* group = at.gameObject()->GetComponent<LayoutGroup>();
    if (group && group->IsEnabled())
        group->ArrangeOwn();
    else
        for (Transform* child : at.Children()) ArrangeAll(*child);
    if (auto* rect = at.gameObject()->GetComponent<LayoutRect>()) rect->FitContent();
}

void LayoutGroup::ArrangeOwn() {
    std::vector<LayoutRect*> children;
    for (Transform* child : transform()->Children()) {
        auto* rect = child->gameObject()->GetComponent<LayoutRect>();
        if (!rect || !child->gameObject()->IsActiveSelf()) continue;
        auto* item = rect->GetComponent<LayoutItem>();
        if (item && item->IsEnabled() && item->isIgnored)
            ArrangeAll(*child);
        else
            children.push_back(rect);
    }
    Arrange(children);
}

LayoutRect& LayoutGroup::OwnRect() const {
    auto* rect = GetComponent<LayoutRect>();
    return *(rect ? rect : gameObject()->AddComponent<LayoutRect>());
}

Rect LayoutGroup::Fit(Vector2 needed) {
    LayoutRect& rect = OwnRect();
    Vector2 size = rect.Size(), whole = needed + padding.Size();
    rect.SetSize({fitsWidth ? whole.x : size.x, fitsHeight ? whole.y : size.y});
    return Inside();
}
