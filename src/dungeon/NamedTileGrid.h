#pragma once
#include "dungeon/TileIndexGrid.h"

class spkSpriteCollectionData;

// Finds its tiles by the names of their sprites, which are those of the lists without "Indices":
//     type: NamedTileGrid
//     collection: Base_Castle/Tiles
//     part: pit                       # pit_center, pit_topLeft, pit_doubleNubsTop, ...
// Of several that are numbered, as pit_center_001, each is as likely as the others. What has no sprite stays empty.
class NamedTileGrid : public TileIndexGrid {
public:
    Ref<spkSpriteCollectionData> collection;
    std::string part;

    void WhenLoaded() override;
};
