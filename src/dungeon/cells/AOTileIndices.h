/*
 * Keeps one tileset's numbers for its shading tiles, as plain data with defaults and no logic.
 * Sixteen fields count from 0 to 15 without a gap, and the other nine start at -1.
 */
#pragma once
#include "engine/Core.h"

// The tiles that darken floors and walls where they meet; -1 where a tileset has none.
struct AOTileIndices {
    int AOFloorTileIndex = 0;
    int AOBottomWallBaseTileIndex = 1;
    int AOBottomWallTileRightIndex = 2;
    int AOBottomWallTileLeftIndex = 3;
    int AOBottomWallTileBothIndex = 4;
    // These three take no number, so the count goes from 4 above straight on to 5 below.
    int AOTopFacewallRightIndex = -1;
    int AOTopFacewallLeftIndex = -1;
    int AOTopFacewallBothIndex = -1;
    int AOFloorWallLeft = 5;
    int AOFloorWallRight = 6;
    int AOFloorWallBoth = 7;
    int AOFloorPizzaSliceLeft = 8;
    int AOFloorPizzaSliceRight = 9;
    int AOFloorPizzaSliceBoth = 10;
    int AOFloorPizzaSliceLeftWallRight = 11;
    int AOFloorPizzaSliceRightWallLeft = 12;
    int AOFloorWallUpAndLeft = 13;
    int AOFloorWallUpAndRight = 14;
    int AOFloorWallUpAndBoth = 15;
    int AOFloorDiagonalWallNortheast = -1;
    int AOFloorDiagonalWallNortheastLower = -1;
    int AOFloorDiagonalWallNortheastLowerJoint = -1;
    int AOFloorDiagonalWallNorthwest = -1;
    int AOFloorDiagonalWallNorthwestLower = -1;
    int AOFloorDiagonalWallNorthwestLowerJoint = -1;
};
