#pragma once
#include "engine/math/Color.h"
#include "engine/math/Rect.h"
#include "engine/scene/Component.h"

// What a widget has from the objects above it.
struct WidgetSurroundings {
    bool isVisible = true;
    Color tint = Color::White();  // multiplied with its own colours
    bool isInteractable = true;
    bool takesPointers = false;
    int order = 0;  // widgets of a higher one are drawn over those of a lower one
    bool isClipped = false;
    Rect clip;  // in units of the root canvas, from its pivot
};

// A component that changes how its own object and everything below it is drawn and hit.
class WidgetBranch : public Component {
public:
    // Also called while it is disabled.
    virtual void Apply(WidgetSurroundings& surroundings) const = 0;

    void WhenEnabled() override { MarkChanged(); }
    void WhenDisabled() override { MarkChanged(); }

protected:
    static void MarkChanged();
};
