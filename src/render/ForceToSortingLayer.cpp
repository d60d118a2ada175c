#include "engine/gfx/Renderer.h"
#include "render/DepthLookupManager.h"

// Pins its renderer to one of the game's sorting layers.
class ForceToSortingLayer : public Component {
public:
    DepthLookupManager::TombrelSortingLayer sortingLayer{};

    void WhenEnabled() override;
};

CLASS(ForceToSortingLayer, Component, sortingLayer);

void ForceToSortingLayer::WhenEnabled() {
    DepthLookupManager::AssignRendererToSortingLayer(GetComponent<Renderer>(), sortingLayer);
}
