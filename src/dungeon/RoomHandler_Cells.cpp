/*
 * Holds the cell queries of RoomHandler, which are const throughout. Searches that can come back
 * without a cell return std::optional, so callers must test the result before they use it; those
 * that return a plain IntVector2 have no such sign in their type. GetCenteredVisibleClearSpot has
 * two forms, one of which takes a bool by reference next to the position it returns.
 * GetCellsAndAllConnectedExitsSlow takes the caller's own vector instead of returning a new one.
 */
#include "dungeon/RoomHandler.h"

bool RoomHandler::ContainsCell(const CellData* cell) const { return NotBuiltYet(); }

void RoomHandler::GetCellsAndAllConnectedExitsSlow(std::vector<IntVector2>& allCells, bool includeSecret) const {
    NotBuiltYet();
}

std::optional<IntVector2> RoomHandler::GetNearestCellToPosition(Vector2 position) const { return NotBuiltYet(); }

std::optional<IntVector2> RoomHandler::GetNearestFloorFacewall(IntVector2 start) const { return NotBuiltYet(); }

std::optional<IntVector2> RoomHandler::GetNearestFaceOrSidewall(IntVector2 start) const { return NotBuiltYet(); }

IntVector2 RoomHandler::GetCellAdjacentToExit(const RuntimeExitDefinition* exitDef) const { return NotBuiltYet(); }

std::optional<IntVector2> RoomHandler::GetRandomAvailableCell(IntVector2 footprint, CellTypes passableCellTypes,
                                                              bool canPassOccupied,
                                                              const CellValidator& cellValidator) const {
    return NotBuiltYet();
}

std::optional<IntVector2> RoomHandler::GetNearestAvailableCell(Vector2 nearbyPoint, IntVector2 footprint,
                                                               CellTypes passableCellTypes, bool canPassOccupied,
                                                               const CellValidator& cellValidator) const {
    return NotBuiltYet();
}

std::optional<IntVector2> RoomHandler::GetRandomWeightedAvailableCell(
    IntVector2 footprint, CellTypes passableCellTypes, bool canPassOccupied, const CellValidator& cellValidator,
    const std::function<float(IntVector2)>& cellWeightFinder, float percentageBounds) const {
    return NotBuiltYet();
}

std::optional<IntVector2> RoomHandler::GetOffscreenCell(IntVector2 footprint, CellTypes passableCellTypes,
                                                        bool canPassOccupied,
                                                        std::optional<Vector2> idealPosition) const {
    return NotBuiltYet();
}

IntVector2 RoomHandler::GetRandomVisibleClearSpot(int dx, int dy) const { return NotBuiltYet(); }

IntVector2 RoomHandler::GetCenteredVisibleClearSpot(int dx, int dy) const { return NotBuiltYet(); }

IntVector2 RoomHandler::GetCenteredVisibleClearSpot(int dx, int dy, bool& success, bool restrictive) const {
    return NotBuiltYet();
}

IntVector2 RoomHandler::GetRandomAvailableCellDumb() const { return NotBuiltYet(); }

std::vector<RoomHandler::GoodSpot> RoomHandler::GetGoodSpotsInternal(int dx, int dy, bool restrictive) const {
    return NotBuiltYet();
}

bool RoomHandler::CheckCellArea(IntVector2 basePosition, IntVector2 objDimensions) const { return NotBuiltYet(); }
