#pragma once
#include "engine/Core.h"

ENUM(CellType, WALL = 1, FLOOR = 2, PIT = 4);
// Several kinds of cell at once; the numbers are those of CellType.
FLAGS(CellTypes, WALL = 1, FLOOR = 2, PIT = 4);
constexpr CellTypes kAllCellTypes = CellTypes::WALL | CellTypes::FLOOR | CellTypes::PIT;
// The corner that a diagonal wall cuts off its cell.
ENUM(DiagonalWallType, NONE = 0, NORTHEAST = 1, SOUTHEAST = 2, SOUTHWEST = 3, NORTHWEST = 4);
