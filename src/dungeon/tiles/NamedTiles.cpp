#include "dungeon/tiles/DungeonMaterial.h"
#include "dungeon/tiles/DungeonTileStampData.h"
#include "dungeon/tiles/StampData.h"
#include "dungeon/tiles/TileIndexGrid.h"
#include "engine/core/Dictionary.h"
#include "render/spkSpriteCollectionData.h"

// Tiles are the sprites of a collection, by number. These find them by name, so that content needs no numbers.

// The sprite of that name, or all those that are numbered, as pit_center_001; in their order.
static std::vector<int> FindTiles(const spkSpriteCollectionData& collection, const std::string& name) {
    const std::string numbered = name + "_";
    std::vector<int> tiles;
    for (int id = 0; id < std::ssize(collection.spriteDefinitions); ++id) {
        const std::string& sprite = collection.spriteDefinitions[id].name;
        if (sprite == name || (sprite.starts_with(numbered) && std::isdigit(sprite[numbered.size()])))
            tiles.push_back(id);
    }
    return tiles;
}

// The names are those of the lists without "Indices":
//     type: NamedTileGrid
//     collection: Tiles
//     part: pit                       # pit_center, pit_topLeft, pit_doubleNubsTop, ...
// Of several that are numbered each is as likely as the others. What has no sprite stays empty.
class NamedTileGrid : public TileIndexGrid {
public:
    Ref<spkSpriteCollectionData> collection;
    std::string part;

    void WhenLoaded() override {
        if (!collection) return Log::Error("The tile grid {0} has no collection", Name());
        bool hasTiles = false;
        for (const Field& field : ClassInfoOf<TileIndexGrid>.Fields()) {
            if (field.type != &FieldTypeOf<TileIndexList>) continue;
            std::string name(field.name);
            if (name.ends_with("Indices")) name.resize(name.size() - std::string_view("Indices").size());
            auto& tiles = *static_cast<TileIndexList*>(field.In(this));
            tiles.indices = FindTiles(*collection, part + "_" + name);
            tiles.indexWeights.assign(tiles.indices.size(), 1);
            hasTiles |= !tiles.indices.empty();
        }
        if (!hasTiles) Log::Error("The tile grid {0} finds no sprites that begin with {1}_", Name(), part);
    }
};
CLASS(NamedTileGrid, TileIndexGrid, collection, part);

// A material with the ceilings, pits and kerbs of its collection; all else is written as for any other.
class NamedTileMaterial : public DungeonMaterial {
public:
    Ref<spkSpriteCollectionData> collection;
    std::string pits = "pit";

    void WhenLoaded() override {
        roomCeilingBorderGrid = MakeGrid("ceiling");
        pitBorderFlatGrid = pitBorderRaisedGrid = MakeGrid("kerb");
        pitLayoutGrid = MakeGrid(pits);
        pitLayoutGrid->extendedSet = true;  // its wall is two rows high
    }

private:
    Ref<TileIndexGrid> MakeGrid(const std::string& part) const {
        auto grid = New<NamedTileGrid>();
        grid->SetName(part);
        grid->collection = collection;
        grid->part = part;
        grid->WhenLoaded();
        return grid;
    }
};
CLASS(NamedTileMaterial, DungeonMaterial, collection, pits);

// Stamps by the names of their tiles, which are numbered from the top row down, each row from the left:
//     type: NamedStampTable
//     collection: Tiles
//     tiles:
//       banner: {height: 2, occupySpace: WALL_SPACE}         # banner_001 above banner_002
class NamedStampTable : public DungeonTileStampData {
public:
    Ref<spkSpriteCollectionData> collection;
    Dictionary<std::string, Ref<TileStampData>> tiles;

    void WhenLoaded() override {
        if (!collection) return Log::Error("The stamp table {0} has no collection", Name());
        for (const auto& [name, stamp] : tiles) {
            if (!stamp) continue;
            stamp->stampTileIndices = FindTiles(*collection, name);
            if (std::ssize(stamp->stampTileIndices) == stamp->width * stamp->height)
                stamps.push_back(stamp);
            else
                Log::Error("The stamp {0} needs {1} tiles", name, stamp->width * stamp->height);
        }
    }
};
CLASS(NamedStampTable, DungeonTileStampData, collection, tiles);
