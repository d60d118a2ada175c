/*
 * Declares a placeable object whose length along one axis is set by a number of tiles, and which
 * gives its size in cells for Zavir drawing.
 */
#pragma once
#include "dungeon/DungeonPlaceableBehaviour.h"
#include "dungeon/IPlaceConfigurable.h"
#include "dungeon/PlacedObjects.h"

class OccupiedCells;
class spkSlicedSprite;

// A log or the like, as long as the room says.
class ResizableCollider : public DungeonPlaceableBehaviour, public IPlaceConfigurable, public IZavirDrawable {
public:
    bool IsHorizontal = true;
    // In cells of 16 pixels; the body takes the whole part.
    float NumTiles = 3;
    std::vector<Ref<spkSlicedSprite>> spriteSources;

    void ConfigureOnPlacement(RoomHandler* room) override;
    IntVector2 GetOverrideZavirDimensions(const PrototypePlacedObjectData* objectData) const override;
    void WhenDestroyed() override;

private:
    Routine FrameDelayedConfiguration();
    void ResizeBody();

    // Null until the delayed resize has run on an object with a body.
    Ref<OccupiedCells> m_cells;
};
