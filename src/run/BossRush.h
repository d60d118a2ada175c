#pragma once

class RunFloor;

// The floors on which bosses follow each other, in their order. Only the longer rush has the side floors and the last
// boss.
namespace BossRush {
// Counted from 1; null beyond the last one.
const RunFloor* FloorAt(bool isSuper, int number);
int NumberOf(bool isSuper, const RunFloor& floor);
}  // namespace BossRush
