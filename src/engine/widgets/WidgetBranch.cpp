/*
 * Passes a branch's changes on to the canvases, all at once.
 */
#include "engine/widgets/WidgetBranch.h"

#include "engine/widgets/Canvas.h"

CLASS(WidgetBranch, Component);

void WidgetBranch::MarkChanged() { Canvas::MarkAllChanged(); }
