#pragma once
#include "dungeon/DungeonPlaceableBehaviour.h"
#include "dungeon/IPlaceConfigurable.h"

// A piece of floor on which actors stand, also over pits.
class MovingPlatform : public DungeonPlaceableBehaviour, public IPlaceConfigurable {
public:
    IntVector2 Size;                         // cells
    bool UsesZavirConfigurableSize = false;  // those below, which the room may set
    float ZavirConfigurableWidth = 3;
    float ZavirConfigurableHeight = 3;
    Ref<Transform> StencilQuad;
    bool StaticForPitfall = false;
    bool AllowsForGoop = false;

    // Lets the cells below know of it.
    void MarkCells();
    void ClearCells();

    void ConfigureOnPlacement(RoomHandler* room) override;
};
