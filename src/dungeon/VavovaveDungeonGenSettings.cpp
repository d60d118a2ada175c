/*
 * Names flows as the one field; GetRandomFlow returns the result of NotBuiltYet.
 */
#include "dungeon/VavovaveDungeonGenSettings.h"

RECORD(VavovaveDungeonGenSettings, flows);

DungeonFlow* VavovaveDungeonGenSettings::GetRandomFlow(bool ignoreDiff) { return NotBuiltYet(); }
