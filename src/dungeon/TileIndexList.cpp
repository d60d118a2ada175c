/*
 * A list of tile indices with weights, where -1 stands for no tile.
 */
#include "dungeon/TileIndexList.h"

RECORD(TileIndexList, indices, indexWeights);

int TileIndexList::GetIndexByWeight() const { return NotBuiltYet(); }
// False for an empty list as well as for one that holds nothing but -1.
bool TileIndexList::ContainsValid() const {
    return std::ranges::any_of(indices, [](int index) { return index != -1; });
}
// Gives the position in the list, the first one for duplicates, or -1 when the index isn't there.
int TileIndexList::GetIndexOfIndex(int index) const {
    auto found = std::ranges::find(indices, index);
    return found != indices.end() ? static_cast<int>(found - indices.begin()) : -1;
}
