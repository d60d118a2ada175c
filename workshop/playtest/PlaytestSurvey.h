#pragma once
#include <string>
#include <vector>

class DungeonData;

// What a floor has and how it stands, a line for each thing: to compare it with the same floor in another program.
namespace PlaytestSurvey {
std::vector<std::string> Take(const DungeonData& floor);
// Its chests and wares alone.
std::vector<std::string> OfGoods();
}  // namespace PlaytestSurvey
