/*
 * Sets how a renderer is sorted, either from one of the game's three layers or by copying another
 * renderer. Both ways write straight to the renderer and nothing is remembered here, so the last
 * write wins.
 */
#include "render/DepthLookupManager.h"

#include "engine/gfx/Renderer.h"
#include "render/spkBaseSprite.h"

void DepthLookupManager::AssignRendererToSortingLayer(Renderer* r, TombrelSortingLayer targetLayer) {
    switch (targetLayer) {
        case TombrelSortingLayer::BACKGROUND: r->sortingLayer = SortingLayer::Background; break;
        case TombrelSortingLayer::PLAYFIELD: r->sortingLayer = SortingLayer::Player; break;
        case TombrelSortingLayer::FOREGROUND: r->sortingLayer = SortingLayer::Foreground; break;
        // Reached by numbers outside the three named values, since an enum can hold those too.
        default: r->sortingLayer = SortingLayer::Default;
    }
}

void DepthLookupManager::PinRendererToRenderer(Renderer* attachment, const Renderer* target) {
    // The sprite's own depth handling is switched off so that it does not compete with the order
    // copied below. Attachments without a sprite skip this.
    if (auto* sprite = attachment->GetComponent<spkBaseSprite>()) sprite->automaticallyManagesDepth = false;
    // Copied once: when the target changes its layer or order later, the attachment has to be
    // pinned again.
    attachment->sortingLayer = target->sortingLayer;
    attachment->sortingOrder = target->sortingOrder;
}
