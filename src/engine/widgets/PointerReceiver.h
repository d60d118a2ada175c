#pragma once
#include "engine/widgets/WidgetBranch.h"

// Lets the widgets from its object downwards take fingers and the mouse; while it is disabled, they take none.
class PointerReceiver : public WidgetBranch {
public:
    void Apply(WidgetSurroundings& surroundings) const override { surroundings.takesPointers = IsEnabled(); }
};
