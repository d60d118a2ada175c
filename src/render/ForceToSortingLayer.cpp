#include "render/ForceToSortingLayer.h"

#include "engine/gfx/Renderer.h"

CLASS(ForceToSortingLayer, Component, sortingLayer);

void ForceToSortingLayer::WhenEnabled() {
    DepthLookupManager::AssignRendererToSortingLayer(GetComponent<Renderer>(), sortingLayer);
}
