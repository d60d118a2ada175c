#include "dungeon/Dungeon.h"
#include "dungeon/cells/CellArea.h"
#include "dungeon/prototypes/PrototypeDungeonRoom.h"
#include "dungeon/rooms/RoomHandler.h"
#include "dungeon/tiles/SPKInteriorDecoratorWallExpanse.h"
#include "dungeon/tiles/TilemapDecoSettings.h"
#include "run/GameManager.h"

std::vector<IntVector2> RoomHandler::GatherLightPositionForDirection(const TilemapDecoSettings& decoSettings,
                                                                     DungeonDataDirection dir) const {
    using enum DungeonDataDirection;
    int radius = decoSettings.lightOverlapRadius;
    IntVector2 step = dir == NORTH || dir == SOUTH ? IntVector2::Right() : IntVector2::Up();
    std::vector<IntVector2> lights;
    for (const SPKInteriorDecoratorWallExpanse& wall : GatherExpanses(dir, true, false, false)) {
        if (wall.width < decoSettings.minLightExpanseWidth) continue;
        if (2 * radius > wall.width) {
            lights.push_back(wall.basePosition + step * (wall.width / 2));
            continue;
        }
        int count = wall.width / radius, first = (wall.width - radius * (count - 1)) / 2;
        for (int i = 0; i < count; ++i) lights.push_back(wall.basePosition + step * (first + i * radius));
    }
    return lights;
}

// Of two that are too close the upper one stays.
static void ThinOut(std::vector<IntVector2>& lights, float nearestAllowed) {
    for (size_t i = 0; i < lights.size();) {
        auto light = lights.begin() + i;
        auto close = std::ranges::find_if(lights, [&](const IntVector2& other) {
            return &other != &*light && IntVector2::Distance(other, *light) < nearestAllowed;
        });
        if (close == lights.end()) {
            ++i;
        } else if (light->y < close->y) {
            lights.erase(light);
        } else {
            if (close < light) --i;
            lights.erase(close);
        }
    }
}

std::vector<IntVector2> RoomHandler::GatherOptimalLightPositions(const TilemapDecoSettings& decoSettings) const {
    using enum DungeonDataDirection;
    std::vector<IntVector2> lights;
    for (DungeonDataDirection side : {NORTH, EAST, SOUTH, WEST})
        for (IntVector2 light : GatherLightPositionForDirection(decoSettings, side)) lights.push_back(light);
    ThinOut(lights, decoSettings.nearestAllowedLight);
    return lights;
}

// At the rims of pits, apart from each other and from the lights that there are.
std::vector<IntVector2> RoomHandler::GatherPitLighting(const TilemapDecoSettings& decoSettings,
                                                       const std::vector<IntVector2>& existingLights) const {
    const DungeonData& data = *GameManager::Instance()->Dungeon()->data;
    std::vector<IntVector2> pitLights;
    for (IntVector2 position : roomCells) {
        IntVector2 local = position - area->basePosition;
        auto isClose = [&](IntVector2 light) {
            return IntVector2::ManhattanDistance(light, local) <= decoSettings.lightOverlapRadius - 2;
        };
        const CellData* cell = data[position];
        if (!cell || cell->type != CellType::PIT || cell->SurroundedByPits(true)) continue;
        if (std::ranges::none_of(pitLights, isClose) && std::ranges::none_of(existingLights, isClose))
            pitLights.push_back(local);
    }
    return pitLights;
}

std::vector<IntVector2> RoomHandler::GatherManualLightPositions() const {
    std::vector<IntVector2> lights;
    for (int x = 0; x < area->dimensions.x; ++x)
        for (int y = 0; y < area->dimensions.y; ++y)
            if (const auto* cell = area->prototypeRoom()->ForceGetCellDataAtPoint(x, y);
                cell && cell->containsManuallyPlacedLight)
                lights.emplace_back(x, y);
    return lights;
}
