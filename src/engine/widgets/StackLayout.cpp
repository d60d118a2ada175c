/*
 * Lines children up in a row or a column by one set of sums, with Along and Across choosing the
 * axis. Arrange settles the children's sizes first, then measures them, and Place puts them into
 * the room that Fit returns.
 */
#include "engine/widgets/StackLayout.h"

CLASS(StackLayout, LayoutGroup, spacing, fillsAcross);
CLASS(VerticalLayout, StackLayout);
CLASS(HorizontalLayout, StackLayout);

void StackLayout::SetSpacing(float value) {
    spacing = value;
    MarkChanged();
}

void StackLayout::Arrange(std::span<LayoutRect* const> children) {
    bool fitsAcross = m_isRow ? fitsHeight : fitsWidth;
    // A breadth that is fitted to the children can't also be given to them.
    if (fillsAcross && !fitsAcross)
        for (LayoutRect* child : children) child->SetSize(Size(Along(child->Size()), Across(Inside().Size())));
    // Before measuring, as arranging what is inside a child may change its size.
    for (LayoutRect* child : children) ArrangeAll(*child->transform());

    // Three children have two gaps; none counts as one, so that the unsigned difference doesn't
    // wrap.
    float length = spacing * static_cast<float>(std::max<size_t>(children.size(), 1) - 1), breadth = 0;
    for (LayoutRect* child : children) {
        length += Along(child->Size());
        breadth = std::max(breadth, Across(child->Size()));
    }
    Place(children, Fit(Size(length, breadth)), length);
}

void StackLayout::Place(std::span<LayoutRect* const> children, const Rect& room, float length) const {
    Vector2 part = PartOf(alignment), free = room.Size() - Size(length, 0);
    // A column starts at the top and goes down, as y grows upwards: with 40 units free and a part
    // of 0.5 it begins 20 below the upper edge.
    float x = room.x + free.x * part.x, top = room.YMax() - free.y * (1 - part.y);
    for (LayoutRect* child : children) {
        Vector2 size = child->Size();
        if (m_isRow) {
            child->SetArea({x, room.y + (room.height - size.y) * part.y, size.x, size.y});
            x += size.x + spacing;
        } else {
            child->SetArea({room.x + (room.width - size.x) * part.x, top - size.y, size.x, size.y});
            top -= size.y + spacing;
        }
    }
}
