/*
 * Narrows the clip handed down through a branch to this object's rectangle, so that areas within
 * areas cut to what they share.
 */
#include "engine/widgets/ClipArea.h"

#include "engine/widgets/Canvas.h"
#include "engine/widgets/LayoutRect.h"

CLASS(ClipArea, WidgetBranch);

void ClipArea::Apply(WidgetSurroundings& surroundings) const {
    const auto* rect = GetComponent<LayoutRect>();
    const Canvas* canvas = rect ? rect->RootCanvas() : nullptr;
    if (!IsEnabled() || !canvas) return;
    Rect area = canvas->AreaOf(*rect);
    if (surroundings.isClipped) {
        Vector2 min = Vector2::Max(area.Min(), surroundings.clip.Min());
        // Areas that don't meet give an empty rectangle, not one of negative size.
        area = Rect::FromMinMax(min, Vector2::Max(min, Vector2::Min(area.Max(), surroundings.clip.Max())));
    }
    surroundings.isClipped = true;
    surroundings.clip = area;
}
