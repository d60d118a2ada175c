#pragma once
#include "engine/widgets/WidgetBranch.h"

// Cuts off what lies outside of its object's rectangle, which must stand upright on the canvas.
class ClipArea : public WidgetBranch {
public:
    void Apply(WidgetSurroundings& surroundings) const override;
};
