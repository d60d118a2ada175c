/*
 * Lists the fields of a tile map component and defines its methods for tiles, flags, positions,
 * colours and building. Each method passes control straight to NotBuiltYet, without reading the
 * map's fields or its arguments.
 */
#include "render/spkTileMap.h"

#include "render/ColorChannel.h"
#include "render/spkSpriteCollectionData.h"
#include "render/spkTileMapData.h"

CLASS(spkTileMap, Component, data, spriteCollection, width, height, partitionSizeX, partitionSizeY, isTombrelTilemap);

int spkTileMap::GetTile(int x, int y, int layer) const { return NotBuiltYet(); }
void spkTileMap::SetTile(int x, int y, int layer, int tile) { NotBuiltYet(); }
spkTileFlags spkTileMap::GetTileFlags(int x, int y, int layer) const { return NotBuiltYet(); }
void spkTileMap::SetTileFlags(int x, int y, int layer, spkTileFlags flags) { NotBuiltYet(); }
void spkTileMap::DeleteSprites(int layer, int x0, int y0, int x1, int y1) { NotBuiltYet(); }
// Neither x nor y is written here or in GetTileFracAtPosition, so a caller's variables keep the
// values they had and should be initialised before the call.
bool spkTileMap::GetTileAtPosition(Vector3 position, int& x, int& y) const { return NotBuiltYet(); }
bool spkTileMap::GetTileFracAtPosition(Vector3 position, float& x, float& y) const { return NotBuiltYet(); }
Vector3 spkTileMap::GetTilePosition(int x, int y) const { return NotBuiltYet(); }
int spkTileMap::GetTileIdAtPosition(Vector3 position, int layer) const { return NotBuiltYet(); }
// Callers get a pointer here and from SpriteCollectionInst, so NotBuiltYet() has to convert to
// pointers as well as to numbers, flags, vectors and colours.
const TileInfo* spkTileMap::GetTileInfoForTileId(int tileId) const { return NotBuiltYet(); }
Color spkTileMap::GetInterpolatedColorAtPosition(Vector3 position) const { return NotBuiltYet(); }
spkSpriteCollectionData* spkTileMap::SpriteCollectionInst() const { return NotBuiltYet(); }
bool spkTileMap::UsesSpriteCollection(const spkSpriteCollectionData* collection) const { return NotBuiltYet(); }
bool spkTileMap::HasColorChannel() const { return NotBuiltYet(); }
void spkTileMap::CreateColorChannel() { NotBuiltYet(); }
void spkTileMap::DeleteColorChannel() { NotBuiltYet(); }
void spkTileMap::Build(BuildFlags buildFlags) { NotBuiltYet(); }
// Unlike Build, this gives the caller a Routine, so the two can't be exchanged without changing
// the call.
Routine spkTileMap::DeferredBuild(BuildFlags buildFlags) { return NotBuiltYet(); }
void spkTileMap::ClearSpawnedInstances() { NotBuiltYet(); }
