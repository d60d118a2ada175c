/*
 * Hands the field names of AOTileIndices to the RECORD macro in the order in which the struct
 * declares them, all twenty-five of them. A field that is added to or renamed in the struct has to
 * be changed here too.
 */
#include "dungeon/cells/AOTileIndices.h"

RECORD(AOTileIndices, AOFloorTileIndex, AOBottomWallBaseTileIndex, AOBottomWallTileRightIndex,
       AOBottomWallTileLeftIndex, AOBottomWallTileBothIndex, AOTopFacewallRightIndex, AOTopFacewallLeftIndex,
       AOTopFacewallBothIndex, AOFloorWallLeft, AOFloorWallRight, AOFloorWallBoth, AOFloorPizzaSliceLeft,
       AOFloorPizzaSliceRight, AOFloorPizzaSliceBoth, AOFloorPizzaSliceLeftWallRight, AOFloorPizzaSliceRightWallLeft,
       AOFloorWallUpAndLeft, AOFloorWallUpAndRight, AOFloorWallUpAndBoth, AOFloorDiagonalWallNortheast,
       AOFloorDiagonalWallNortheastLower, AOFloorDiagonalWallNortheastLowerJoint, AOFloorDiagonalWallNorthwest,
       AOFloorDiagonalWallNorthwestLower, AOFloorDiagonalWallNorthwestLowerJoint);
