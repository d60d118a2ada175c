#pragma once
#include "core/IntVector2.h"

class RuntimeRoomExitData;

// The cells around one whose walls it needs: one on each side, and more above, where walls show their faces.
constexpr std::array<IntVector2, 12> kLayoutCardinals = {
    {{0, 1}, {1, 0}, {0, -1}, {-1, 0}, {0, 2}, {0, 3}, {1, 1}, {1, 2}, {-1, 1}, {-1, 2}, {1, -1}, {-1, -1}}};

// A cell of the path of a hallway, which is two cells wide, with all that it needs around it.
constexpr std::array<IntVector2, 18> kLayoutPathCardinals = {{{0, 0},
                                                              {0, 1},
                                                              {1, 0},
                                                              {0, -1},
                                                              {-1, 0},
                                                              {0, 2},
                                                              {0, 3},
                                                              {2, 0},
                                                              {2, 1},
                                                              {2, 2},
                                                              {1, 3},
                                                              {2, 3},
                                                              {1, 1},
                                                              {1, 2},
                                                              {-1, 1},
                                                              {-1, 2},
                                                              {1, -1},
                                                              {-1, -1}}};

// The cells of the corridor that leads from a room's exit to the next room, without the first ones if so wanted.
std::vector<IntVector2> CorridorOf(const RuntimeRoomExitData* exit, IntVector2 roomBase, int firstStep = 0);
