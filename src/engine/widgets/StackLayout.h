#pragma once
#include "engine/widgets/LayoutGroup.h"

// A row or a column of children that keep their own sizes.
class StackLayout : public LayoutGroup {
public:
    float spacing = 0;
    bool fillsAcross = false;  // a column's children are as wide as it is, a row's as high

    void SetSpacing(float value);

protected:
    explicit StackLayout(bool isRow) : m_isRow(isRow) {}
    void Arrange(std::span<LayoutRect* const> children) override;

private:
    void Place(std::span<LayoutRect* const> children, const Rect& room, float length) const;

    float Along(Vector2 size) const { return m_isRow ? size.x : size.y; }
    float Across(Vector2 size) const { return m_isRow ? size.y : size.x; }
    Vector2 Size(float along, float across) const { return m_isRow ? Vector2(along, across) : Vector2(across, along); }

    bool m_isRow;
};

// From top to bottom.
class VerticalLayout : public StackLayout {
public:
    VerticalLayout() : StackLayout(false) {}
};

// From left to right.
class HorizontalLayout : public StackLayout {
public:
    HorizontalLayout() : StackLayout(true) {}
};
