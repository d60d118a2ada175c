/*
 * Names the four fields of SerializedPath to CLASS; StampPathToTilemap just calls NotBuiltYet.
 */
#include "dungeon/SerializedPath.h"

CLASS(SerializedPath, Object, nodes, wrapMode, overrideSpeed, tilesetPathGrid);

void SerializedPath::StampPathToTilemap(RoomHandler* parentRoom) const { NotBuiltYet(); }
