#include "render/SpriteChunk.h"

#include "engine/gfx/Mesh.h"

#include "dungeon/RoomHandler.h"

CLASS(SpriteChunk, Object);

void SpriteChunk::ClearPerLevelData() { NotBuiltYet(); }
