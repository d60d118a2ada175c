/*
 * Lists a corridor's cells by walking from each cell of the exit in the exit's direction.
 */
#include "dungeon/rooms/ExitCorridor.h"

#include "core/Vector2Extensions.h"
#include "dungeon/cells/DungeonData.h"
#include "dungeon/rooms/RuntimeRoomExitData.h"

std::vector<IntVector2> CorridorOf(const RuntimeRoomExitData* exit, IntVector2 roomBase, int firstStep) {
    DungeonDataDirection direction = exit->referencedExit->exitDirection;
    IntVector2 step = DungeonData::GetIntVector2FromDirection(direction);
    // The comparison adds 0 or 1: a jointed exit of length 5 gives 6 steps, but 5 when it faces
    // west.
    int length = exit->TotalExitLength() + (exit->jointedExit && direction != DungeonDataDirection::WEST);
    std::vector<IntVector2> cells;
    for (Vector2 contained : exit->referencedExit->containedCells) {
        // Contained cells count from 1, so (1, 1) is roomBase itself.
        IntVector2 start = ToIntVector2(contained, VectorConversions::Round) - IntVector2::One() + roomBase;
        for (int i = firstStep; i < length; ++i) cells.push_back(start + step * i);
    }
    return cells;
}
