/*
 * Fills a grid's tile lists by sprite name once it is loaded. It walks the fields of
 * TileIndexGrid, skips those that aren't tile lists, and goes through the whole collection for
 * each of the rest.
 */
#include "dungeon/NamedTileGrid.h"

#include "render/spkSpriteCollectionData.h"

CLASS(NamedTileGrid, TileIndexGrid, collection, part);

void NamedTileGrid::WhenLoaded() {
    if (!collection) return Log::Error("The tile grid {0} has no collection", Name());
    bool hasTiles = false;
    for (const Field& field : ClassInfoOf<TileIndexGrid>.Fields()) {
        if (field.type != &FieldTypeOf<TileIndexList>) continue;
        std::string name(field.name);
        if (name.ends_with("Indices")) name.resize(name.size() - std::string_view("Indices").size());
        name = part + "_" + name;
        auto& tiles = *static_cast<TileIndexList*>(field.In(this));
        for (int id = 0; id < std::ssize(collection->spriteDefinitions); ++id) {
            const std::string& sprite = collection->spriteDefinitions[id].name;
            // For pit_center, both pit_center and pit_center_001 match, but pit_center_left
            // doesn't: a digit must follow the underscore, or longer names would end up in the
            // wrong list.
            if (sprite != name && !(sprite.starts_with(name + "_") && std::isdigit(sprite[name.size() + 1]))) continue;
            // Ids and weights belong together by position, so both lists must grow together.
            tiles.indices.push_back(id);
            tiles.indexWeights.push_back(1);
            hasTiles = true;
        }
    }
    if (!hasTiles) Log::Error("The tile grid {0} finds no sprites that begin with {1}_", Name(), part);
}
