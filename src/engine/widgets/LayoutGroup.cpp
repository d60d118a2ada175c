/*
 * Walks down from an object and lets layout groups place their active children that have a
 * LayoutRect. ArrangeAll goes downwards and fits sizes on the way back up, while Arrange, supplied
 * by derived classes, does the placing. MarkChanged leaves the work to the root canvas; Rebuild
 * does it at once.
 */
#include "engine/widgets/LayoutGroup.h"

#include "engine/widgets/Canvas.h"

CLASS(LayoutGroup, Component, padding, alignment, fitsWidth, fitsHeight);

void LayoutGroup::MarkChanged() {
    auto* rect = GetComponent<LayoutRect>();
    if (Canvas* canvas = rect ? rect->RootCanvas() : nullptr) canvas->MarkLayoutChanged();
}

void LayoutGroup::Rebuild() { ArrangeAll(*transform()); }

void LayoutGroup::ArrangeAll(Transform& at) {
    if (!at.gameObject()->IsActiveSelf()) return;
    auto* group = at.gameObject()->GetComponent<LayoutGroup>();
    // The walk stops at an enabled group, whose Arrange sees to what lies below its children.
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
        if (rect && child->gameObject()->IsActiveSelf()) children.push_back(rect);
    }
    Arrange(children);
}

LayoutRect& LayoutGroup::OwnRect() const {
    auto* rect = GetComponent<LayoutRect>();
    return *(rect ? rect : gameObject()->AddComponent<LayoutRect>());
}

Rect LayoutGroup::Fit(Vector2 needed) {
    LayoutRect& rect = OwnRect();
    // The needed size excludes the padding. An axis that isn't fitted keeps its size.
    Vector2 size = rect.Size(), whole = needed + padding.Size();
    rect.SetSize({fitsWidth ? whole.x : size.x, fitsHeight ? whole.y : size.y});
    return Inside();
}
