/*
 * Defines the constructor of Layer and the methods that are not inline, each a single call to
 * NotBuiltYet(). The inline ones in the header build on them or on the chunk list: ClearTile goes
 * through SetTile with -1, and GetChunk counts row by row, so with 4 columns, column 1 of row 2 is
 * chunk 2 * 4 + 1 = 9.
 */
#include "render/Layer.h"

#include "render/SpriteChunk.h"
#include "render/spkTileMap.h"

CLASS(Layer, Object);

// The parameters hide the fields of the same names, so inside this body a bare width means the
// argument.
Layer::Layer(int hash, int width, int height, int divX, int divY) { NotBuiltYet(); }
int Layer::GetTile(int x, int y) const { return NotBuiltYet(); }
void Layer::SetTile(int x, int y, int tile) { NotBuiltYet(); }
spkTileFlags Layer::GetTileFlags(int x, int y) const { return NotBuiltYet(); }
void Layer::SetTileFlags(int x, int y, spkTileFlags flags) { NotBuiltYet(); }
int Layer::GetRawTile(int x, int y) const { return NotBuiltYet(); }
void Layer::SetRawTile(int x, int y, int rawTile) { NotBuiltYet(); }
int Layer::NumActiveChunks() const { return NotBuiltYet(); }
void Layer::Optimize() { NotBuiltYet(); }
void Layer::OptimizeIncremental() { NotBuiltYet(); }
void Layer::ClearDirtyFlag() { NotBuiltYet(); }
void Layer::DestroyGameData(spkTileMap* tileMap) { NotBuiltYet(); }
