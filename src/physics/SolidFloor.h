#pragma once
#include "core/IntVector2.h"

class PhysicsEngineTile;
struct spkSpriteDefinition;

// The map of a floor's tiles, of which some are solid.
class SolidTileMap : public Component {
public:
    // Null where no tile is in the way.
    virtual const spkSpriteDefinition* SolidSpriteAt(IntVector2 place) const = 0;
};

// The cells of a floor, as bodies meet them.
class SolidFloor : public Object {
public:
    virtual IntVector2 SizeInCells() const = 0;
    // Null where nothing is in the way.
    virtual Ref<PhysicsEngineTile> BuildTile(IntVector2 cell, const SolidTileMap& tileMap) const = 0;
    // Whether the tile of the cell above covers this one too.
    virtual bool IsCoveredFromAbove(IntVector2 cell) const = 0;
    // Something stands there; cells outside of the floor don't matter.
    virtual void FlagOccupied(IntVector2 cell) = 0;
};
