#pragma once
#include "dungeon/DungeonPlaceableBehaviour.h"
#include "dungeon/IPlaceConfigurable.h"

class OccupiedCells;
class spkSlicedSprite;

// A log or the like, as long as the room says.
class ResizableCollider : public DungeonPlaceableBehaviour, public IPlaceConfigurable {
public:
    bool IsHorizontal = true;
    float NumTiles = 3;
    std::vector<Ref<spkSlicedSprite>> spriteSources;

    void ConfigureOnPlacement(RoomHandler* room) override;

private:
    Ref<OccupiedCells> m_cells;
};
