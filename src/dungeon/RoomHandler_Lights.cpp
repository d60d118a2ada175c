/*
 * Works out where a room can have lights and returns the cells as lists, without placing anything.
 * GatherLightPositionForDirection spaces candidates along the walls of one side, and
 * GatherOptimalLightPositions pools the four sides and thins out what stands too close.
 * GatherPitLighting takes the lights found so far, so it belongs after whatever produced them.
 * GatherManualLightPositions is independent of the rest and reads the marks in the room's
 * prototype.
 */
#include "dungeon/CellArea.h"
#include "dungeon/Dungeon.h"
#include "dungeon/PrototypeDungeonRoom.h"
#include "dungeon/RoomHandler.h"
#include "dungeon/SPKInteriorDecoratorWallExpanse.h"
#include "dungeon/TilemapDecoSettings.h"
#include "run/GameManager.h"

std::vector<IntVector2> RoomHandler::GatherLightPositionForDirection(const TilemapDecoSettings& decoSettings,
                                                                     DungeonDataDirection dir) const {
    using enum DungeonDataDirection;
    int radius = decoSettings.lightOverlapRadius;
    // Walls to the north and south run along x, the others along y; positions are counted from the
    // wall's basePosition in that direction.
    IntVector2 step = dir == NORTH || dir == SOUTH ? IntVector2::Right() : IntVector2::Up();
    std::vector<IntVector2> lights;
    for (const SPKInteriorDecoratorWallExpanse& wall : GatherExpanses(dir, true, false, false)) {
        if (wall.width < decoSettings.minLightExpanseWidth) continue;
        // A wall shorter than two radii gets one light at its middle: with a radius of 4, a width
        // of 7 puts it at offset 3.
        if (2 * radius > wall.width) {
            lights.push_back(wall.basePosition + step * (wall.width / 2));
            continue;
        }
        // At least two lights fit here, one radius apart, and the rest of the width is shared
        // between both ends. Width 10 and radius 4 give count 2 and first (10 - 4) / 2 = 3, so
        // offsets 3 and 7.
        int count = wall.width / radius, first = (wall.width - radius * (count - 1)) / 2;
        for (int i = 0; i < count; ++i) lights.push_back(wall.basePosition + step * (first + i * radius));
    }
    return lights;
}

std::vector<IntVector2> RoomHandler::GatherOptimalLightPositions(const TilemapDecoSettings& decoSettings) const {
    using enum DungeonDataDirection;
    std::vector<IntVector2> lights;
    for (DungeonDataDirection side : {NORTH, EAST, SOUTH, WEST})
        for (IntVector2 light : GatherLightPositionForDirection(decoSettings, side)) lights.push_back(light);

    // Of two that are too close the upper one stays.
    for (size_t i = 0; i < lights.size(); ++i) {
        // The inner loop runs over all lights, not just the later ones, because erasing shifts the
        // indices. It tests i again since the light at i may have been the last one and is gone.
        for (size_t j = 0; i < lights.size() && j < lights.size(); ++j) {
            if (i == j || IntVector2::Distance(lights[i], lights[j]) >= decoSettings.nearestAllowedLight) continue;
            // On equal height the light at i stays and the one at j goes.
            if (lights[i].y < lights[j].y) {
                lights.erase(lights.begin() + i);
                // Another light has moved into slot i and must be compared with all others, so j
                // wraps around and the loop's ++j brings it to 0.
                j = -1;
            } else {
                // Stepping j back makes the loop look at the light that moved into the gap. If the
                // gap was before i, the light at i has moved down by one too, and i follows it.
                lights.erase(lights.begin() + j--);
                if (static_cast<size_t>(j + 1) < i) --i;
            }
        }
    }
    return lights;
}

// At the rims of pits, apart from each other and from the lights that there are.
std::vector<IntVector2> RoomHandler::GatherPitLighting(const TilemapDecoSettings& decoSettings,
                                                       const std::vector<IntVector2>& existingLights) const {
    const DungeonData& data = *GameManager::Instance()->Dungeon()->data;
    std::vector<IntVector2> pitLights;
    for (IntVector2 position : roomCells) {
        // Room cells are in floor coordinates while the result counts from the area's base, so
        // existingLights must count from there as well.
        IntVector2 local = position - area->basePosition;
        auto isClose = [&](IntVector2 light) {
            // With an overlap radius of 5, lights up to 3 steps away are close, so the next one is
            // at least 4 steps off.
            return IntVector2::ManhattanDistance(light, local) <= decoSettings.lightOverlapRadius - 2;
        };
        const CellData* cell = data[position];
        // Pit cells with pits all around are skipped, which leaves the rim. The order of roomCells
        // decides which rim cells win, as the first one taken blocks its neighbours.
        if (!cell || cell->type != CellType::PIT || cell->SurroundedByPits(true)) continue;
        if (std::ranges::none_of(pitLights, isClose) && std::ranges::none_of(existingLights, isClose))
            pitLights.push_back(local);
    }
    return pitLights;
}

std::vector<IntVector2> RoomHandler::GatherManualLightPositions() const {
    // Positions count from the area's base, column by column; points without prototype data are
    // passed over.
    std::vector<IntVector2> lights;
    for (int x = 0; x < area->dimensions.x; ++x)
        for (int y = 0; y < area->dimensions.y; ++y)
            if (const auto* cell = area->prototypeRoom()->ForceGetCellDataAtPoint(x, y);
                cell && cell->containsManuallyPlacedLight)
                lights.emplace_back(x, y);
    return lights;
}
