/*
 * Searches a region of cells for the largest rectangle that a carpet can cover, and trims carpet
 * shapes. MaxSubmatrix only supplies the test of a cell, while RawMaxSubmatrix does the search
 * with any such test. The two postprocessing functions work apart from it, one on a set of cells
 * and the other on a rectangle. Nothing is kept between calls.
 */
#include "dungeon/tiles/Carpetron.h"

#include "dungeon/Dungeon.h"
#include "engine/math/Random.h"
#include "run/GameManager.h"

namespace {
// For each column the nearest one on that side, walking from start, in which the valid cells end higher up.
std::vector<int> FindHigherEnds(const std::vector<int>& ends, int start, int step, int none) {
    // A stack of columns whose ends get lower towards its top. One that ends no higher than the
    // current column can't be the answer for later ones either, so it is dropped, which keeps the
    // pass linear. Ends of 0, 2, 1 walked from the left give none, none, 1.
    std::vector<int> nearest(ends.size()), open;
    for (int i = start; i >= 0 && i < std::ssize(ends); i += step) {
        while (!open.empty() && ends[open.back()] <= ends[i]) open.pop_back();
        nearest[i] = open.empty() ? none : open.back();
        open.push_back(i);
    }
    return nearest;
}
}  // namespace

// Row by row from below; in each the valid cells stand on it like the bars of a chart.
Carpetron::Rectangle Carpetron::RawMaxSubmatrix(const Columns& matrix, IntVector2 basePosition, IntVector2 dimensions,
                                                const std::function<bool(CellData*)>& isInvalidFunction) {
    Rectangle best;
    // Starting at -1 lets an area of 0 count: if no cell is valid, the result runs from (0, 1) to
    // (width - 1, 0), its second corner below its first.
    int bestArea = -1, width = dimensions.x;
    std::vector<int> lastInvalid(width, -1);
    for (int row = 0; row < dimensions.y; ++row) {
        for (int i = 0; i < width; ++i)
            if (isInvalidFunction(matrix[basePosition.x + i][basePosition.y + row])) lastInvalid[i] = row;
        std::vector<int> left = FindHigherEnds(lastInvalid, 0, 1, -1);
        std::vector<int> right = FindHigherEnds(lastInvalid, width - 1, -1, width);
        for (int i = 0; i < width; ++i) {
            // All columns strictly between left and right are valid from above lastInvalid[i] up
            // to this row. With left 0, right 4, last invalid row 1 and row 3 that is 3 * 2 = 6
            // cells.
            int area = (right[i] - left[i] - 1) * (row - lastInvalid[i]);
            if (area <= bestArea) continue;
            bestArea = area;
            best = {{left[i] + 1, lastInvalid[i] + 1}, {right[i] - 1, row}};
        }
    }
    return best;
}

Carpetron::Rectangle Carpetron::MaxSubmatrix(const Columns& matrix, IntVector2 basePosition, IntVector2 dimensions,
                                             bool includePits, bool includeOverrideFloors, bool includeWallNeighbors,
                                             int visualSubtype) {
    const DungeonData* data = GameManager::Instance()->Dungeon()->data;
    return RawMaxSubmatrix(matrix, basePosition, dimensions, [&](const CellData* cell) {
        // Has to come first, as the tests below read the cell. Ice and path tiles are ruled out
        // whatever the flags say.
        if (!cell || cell->type == CellType::WALL) return true;
        const CellVisualData& visual = cell->cellVisualData;
        return (!includeWallNeighbors && cell->HasWallNeighbor(true, true)) ||
               (!includePits && (cell->type == CellType::PIT || cell->HasPitNeighbor(data))) ||
               visual.floorType == CellVisualDataCellFloorType::Ice || visual.pathTilesetGridIndex >= 0 ||
               (!includeOverrideFloors &&
                (cell->doesDamage || visual.floorTileOverridden || cell->HasPhantomCarpetNeighbor(true))) ||
               (visualSubtype >= 0 && visual.roomVisualTypeIndex != visualSubtype);
    });
}

HashSet<IntVector2> Carpetron::PostprocessFullRoom(const HashSet<IntVector2>& cells) {
    HashSet<IntVector2> kept;
    for (IntVector2 cell : cells) {
        auto isInside = [&](IntVector2 step) { return cells.Contains(cell + step); };
        // A cell survives if it belongs to a full block of 3 by 3. The tests read the untouched
        // input, so the order of cells doesn't matter.
        if (!std::ranges::all_of(IntVector2::CardinalsAndOrdinals(), isInside)) continue;
        kept.Add(cell);
        for (IntVector2 step : IntVector2::CardinalsAndOrdinals()) kept.Add(cell + step);
    }
    return kept;
}

Carpetron::Rectangle Carpetron::PostprocessSubmatrix(Rectangle rectangle, std::optional<Rectangle>& bonusRectangle) {
    constexpr int kLarge = 13;
    bonusRectangle.reset();
    auto narrow = [](Rectangle& changed, IntVector2 by) {
        changed.First += by;
        changed.Second -= by;
    };
    // Both corners are inside, so this is one less than the number of cells each way.
    IntVector2 size = rectangle.Second - rectangle.First;
    if (size.x >= kLarge && size.y >= kLarge) {
        // Copied before the rectangle itself is narrowed. From (0, 0) to (15, 15), the bonus
        // becomes (0, 5) to (15, 10) and the rectangle (5, 0) to (10, 15).
        bonusRectangle = rectangle;
        narrow(*bonusRectangle, {0, size.y / 3});
        narrow(rectangle, {size.x / 3, 0});
        return rectangle;
    }
    // Only the longer side shrinks, by one cell at both ends per round: a length of 16 can go to
    // 14 and then 12, where it stops.
    IntVector2 step = size.x > size.y ? IntVector2::Right() : IntVector2::Up();
    auto length = [&] { return IntVector2::Scale(rectangle.Second - rectangle.First, step).ComponentSum(); };
    if (size.x == size.y) return rectangle;
    while (length() >= kLarge && Random::Value() > 0.3f) narrow(rectangle, step);
    return rectangle;
}
