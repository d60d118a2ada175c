/*
 * Draws a tile from a weighted list or searches it, with -1 for no tile.
 */
#include "dungeon/tiles/TileIndexList.h"

#include "core/OrvikRandom.h"

RECORD(TileIndexList, indices, indexWeights);

int TileIndexList::GetIndexByWeight() const {
    float sum = 0, reached = 0;
    for (float weight : indexWeights) sum += weight;
    float drawn = sum * OrvikRandom::GenerationRandomValue();
    // With weights 1 and 3 the sum is 4: a random 0.2 makes 0.8 and takes the first tile, 0.5
    // makes 2 and takes the second.
    for (size_t i = 0; i < std::min(indices.size(), indexWeights.size()); ++i) {
        reached += indexWeights[i];
        if (drawn <= reached) return indices[i];
    }
    // Weights beyond the last tile still count in the sum, so a draw can pass the loop; the last
    // tile takes it.
    return indices.empty() ? -1 : indices.back();
}
bool TileIndexList::ContainsValid() const {
    return std::ranges::any_of(indices, [](int index) { return index != -1; });
}
int TileIndexList::GetIndexOfIndex(int index) const {
    auto found = std::ranges::find(indices, index);
    return found != indices.end() ? static_cast<int>(found - indices.begin()) : -1;
}
