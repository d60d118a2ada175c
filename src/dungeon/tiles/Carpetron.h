#pragma once
#include "core/IntVector2.h"
#include "core/Tuple.h"
#include "engine/core/Dictionary.h"

class CellData;

// Finds room for carpets.
struct Carpetron {
    // A lower left and an upper right cell, both within.
    using Rectangle = Tuple<IntVector2, IntVector2>;
    using Columns = std::vector<std::vector<Ref<CellData>>>;  // the cells of a floor

    // The largest rectangle of valid cells within the region, relative to its corner; the first that is found when
    // several are equally large.
    static Rectangle RawMaxSubmatrix(const Columns& matrix, IntVector2 basePosition, IntVector2 dimensions,
                                     const std::function<bool(CellData*)>& isInvalidFunction);
    // Of floor on which a carpet may lie. A visual type below 0 allows all materials.
    static Rectangle MaxSubmatrix(const Columns& matrix, IntVector2 basePosition, IntVector2 dimensions,
                                  bool includePits, bool includeOverrideFloors, bool includeWallNeighbors,
                                  int visualSubtype);

    // Leaves out what is less than three cells wide.
    static HashSet<IntVector2> PostprocessFullRoom(const HashSet<IntVector2>& cells);
    // Makes very large carpets narrower, or a cross of two.
    static Rectangle PostprocessSubmatrix(Rectangle rectangle, std::optional<Rectangle>& bonusRectangle);
};
