#pragma once
#include <string>
#include <vector>

class DungeonData;

// What a floor has and how it stands, a line for each thing: to compare it with the same floor in another program.
namespace PlaytestSurvey {
std::vector<std::string> Take(const DungeonData& floor);
// Its chests and wares alone.
std::vector<std::string> OfGoods();
// Of a floor that nobody has touched yet: also its exits, whatever was placed there or has a body, and what chests
// would give. They can't be played on.
std::vector<std::string> OfNewFloor(const DungeonData& floor);
}  // namespace PlaytestSurvey
