/*
 * The one function here hands over to NotBuiltYet() and reads none of its arguments.
 */
#include "dungeon/Carpetron.h"

Carpetron::Rectangle Carpetron::RawMaxSubmatrix(const std::vector<std::vector<Ref<CellData>>>& matrix,
                                                IntVector2 basePosition, IntVector2 dimensions,
                                                const std::function<bool(CellData*)>& isInvalidFunction) {
    return NotBuiltYet();
}
