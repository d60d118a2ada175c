#pragma once
#include "core/IntVector2.h"
#include "core/Tuple.h"

class CellData;

// Finds room for carpets.
struct Carpetron {
    // A lower left and an upper right cell, both within.
    using Rectangle = Tuple<IntVector2, IntVector2>;

    // The largest rectangle of valid cells within the region, relative to its corner; the middle one when several are
    // equally large. matrix is the floor's, by column.
    static Rectangle RawMaxSubmatrix(const std::vector<std::vector<Ref<CellData>>>& matrix, IntVector2 basePosition,
                                     IntVector2 dimensions, const std::function<bool(CellData*)>& isInvalidFunction);
};
