#pragma once
#include "engine/core/Enum.h"

// The kinds of floors, by the tiles that they are made of.
FLAGS(GlobalDungeonDataValidTilesets, TOMBREL = 1, CASTLEVREL = 2, SEWERVREL = 4, CATHEDRALVREL = 8, MINEVREL = 16,
      CATACOMBVREL = 32, FORGEVREL = 64, HELLVREL = 128, SPACEVREL = 256, PHOBOSVREL = 512, WESTVREL = 1024,
      OFFICEVREL = 2048, BELLYVREL = 4096, JUNGLEVREL = 8192, FINALVREL = 16384, RATVREL = 32768);
