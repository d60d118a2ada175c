/*
 * Gives the generator's entry points: a constructor, the assignment of a flow, and a layout asked
 * for directly or as a routine.
 */
#include "dungeon/LoopDungeonGenerator.h"

LoopDungeonGenerator::LoopDungeonGenerator(Dungeon* d, int dungeonSeed, bool ignoreDiff) { NotBuiltYet(); }
void LoopDungeonGenerator::AssignFlow(DungeonFlow* flow) { NotBuiltYet(); }
DungeonData* LoopDungeonGenerator::GenerateDungeonLayout() { return NotBuiltYet(); }
Routine LoopDungeonGenerator::GenerateDungeonLayoutDeferred() { return NotBuiltYet(); }
