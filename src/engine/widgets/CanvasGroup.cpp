/*
 * Narrows what is handed down to the widgets below. Alphas multiply, so two nested groups at 0.5
 * leave 0.25, and a flag switched off above can't be switched on again by a group further down.
 */
#include "engine/widgets/CanvasGroup.h"

CLASS(CanvasGroup, WidgetBranch, alpha, interactable, blocksPointers);

void CanvasGroup::SetAlpha(float value) {
    if (std::exchange(alpha, value) != value) MarkChanged();
}
void CanvasGroup::SetInteractable(bool value) {
    if (std::exchange(interactable, value) != value) MarkChanged();
}
void CanvasGroup::SetBlocksPointers(bool value) {
    if (std::exchange(blocksPointers, value) != value) MarkChanged();
}

void CanvasGroup::Apply(WidgetSurroundings& surroundings) const {
    if (!IsEnabled()) return;
    surroundings.tint.a *= std::clamp(alpha, 0.0f, 1.0f);
    surroundings.isInteractable &= interactable;
    surroundings.takesPointers &= blocksPointers;
}
