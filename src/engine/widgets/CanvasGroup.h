#pragma once
#include "engine/widgets/WidgetBranch.h"

// Fades, disables or opens for pointers everything from its object downwards. Several groups above each other add up.
class CanvasGroup : public WidgetBranch {
public:
    float alpha = 1;
    bool interactable = true;    // whether buttons and the like react
    bool blocksPointers = true;  // false: what lies behind takes them

    void SetAlpha(float value);
    void SetInteractable(bool value);
    void SetBlocksPointers(bool value);

    void Apply(WidgetSurroundings& surroundings) const override;
};
