#pragma once
#include "engine/Core.h"

class Renderer;

ENUM(DepthLookupManagerTombrelSortingLayer, BACKGROUND = 0, PLAYFIELD = 1, FOREGROUND = 2);

// Puts what is drawn on one of the game's three layers. Within a layer, sprites sort themselves by their depth.
namespace DepthLookupManager {
using TombrelSortingLayer = DepthLookupManagerTombrelSortingLayer;

void AssignRendererToSortingLayer(Renderer* r, TombrelSortingLayer targetLayer);
inline void ProcessRenderer(Renderer* r, TombrelSortingLayer l = TombrelSortingLayer::PLAYFIELD) {
    AssignRendererToSortingLayer(r, l);
}
// Sorts the attachment like the target from now on.
void PinRendererToRenderer(Renderer* attachment, const Renderer* target);
}  // namespace DepthLookupManager
