#pragma once
#include "core/DepthLookupManager.h"
#include "engine/Core.h"

// Pins its renderer to one of the game's sorting layers.
class ForceToSortingLayer : public Component {
public:
    DepthLookupManager::TombrelSortingLayer sortingLayer{};

    void WhenEnabled() override;
};
