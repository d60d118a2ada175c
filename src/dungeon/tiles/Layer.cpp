/*
 * Stores a layer's tiles in chunks whose lists stay empty until a tile is written. Reads and
 * writes of tiles and flags all end in GetRawTile and SetRawTile, where one number holds the id in
 * its low bits and the flags above. Writing marks a chunk dirty, OptimizeIncremental frees dirty
 * chunks without tiles, and ClearDirtyFlag must come after it, or they would be passed over.
 */
#include "dungeon/tiles/Layer.h"

#include "dungeon/tiles/BuilderUtil.h"
#include "dungeon/tiles/SpriteChunk.h"

CLASS(Layer, Object);

Layer::Layer(int hash, int width, int height, int divX, int divY)
    : hash(hash),
      width(width),
      height(height),
      numColumns((width + divX - 1) / divX),
      numRows((height + divY - 1) / divY),
      divX(divX),
      divY(divY) {
    // Row by row, because GetChunk counts on that order. Chunks may reach beyond the map: a width
    // of 50 with divX 32 makes two columns, which end at 64.
    for (int y = 0; y < numRows * divY; y += divY)
        for (int x = 0; x < numColumns * divX; x += divX) chunks.push_back(New<SpriteChunk>(x, y, x + divX, y + divY));
}

SpriteChunk* Layer::FindChunkAndCoordinate(int x, int y, int& offset) const {
    // With chunks of 32 by 32, the cell (40, 5) is in column 1, row 0, at 5 * 32 + 8 = 168.
    offset = y % divY * divX + x % divX;
    return GetChunk(x / divX, y / divY);
}

int Layer::GetRawTile(int x, int y) const {
    int offset;
    const SpriteChunk* chunk = FindChunkAndCoordinate(x, y, offset);
    return chunk->IsEmpty() ? -1 : chunk->spriteIds[offset];
}
void Layer::SetRawTile(int x, int y, int rawTile) {
    int offset;
    SpriteChunk* chunk = FindChunkAndCoordinate(x, y, offset);
    if (chunk->IsEmpty()) chunk->spriteIds.assign(divX * divY, -1);
    chunk->spriteIds[offset] = rawTile;
    chunk->dirty = true;
}

int Layer::GetTile(int x, int y) const { return BuilderUtil::GetTileFromRawTile(GetRawTile(x, y)); }
// Clearing works through this too: -1 has all bits set, so flags | -1 is still -1, and the old
// flags are gone.
void Layer::SetTile(int x, int y, int tile) { SetRawTile(x, y, static_cast<int>(GetTileFlags(x, y)) | tile); }

spkTileFlags Layer::GetTileFlags(int x, int y) const {
    int rawTile = GetRawTile(x, y);
    // An empty cell is tested first, since the bits of -1 would read as every flag.
    return static_cast<spkTileFlags>(rawTile == -1 ? 0 : rawTile & ~BuilderUtil::kTileMask);
}
void Layer::SetTileFlags(int x, int y, spkTileFlags flags) {
    int tile = GetTile(x, y);
    if (tile != -1) SetRawTile(x, y, tile | static_cast<int>(flags));
}

int Layer::NumActiveChunks() const {
    return static_cast<int>(std::ranges::count_if(chunks, [](SpriteChunk* chunk) { return !chunk->IsEmpty(); }));
}
void Layer::OptimizeIncremental() {
    // The chunk stays dirty when freed, so that the change can still be seen.
    for (SpriteChunk* chunk : chunks)
        if (chunk->dirty && std::ranges::all_of(chunk->spriteIds, [](int rawTile) { return rawTile == -1; }))
            chunk->spriteIds.clear();
}
void Layer::ClearDirtyFlag() {
    for (SpriteChunk* chunk : chunks) chunk->dirty = false;
}

void Layer::CreateOverrideChunk(SpriteChunk* chunk) const {
    // The chunk must not be one of the layer's own, whose tiles would be lost here before they are
    // read.
    chunk->spriteIds.clear();
    bool hasTiles = false;
    for (int y = chunk->startY; y < chunk->endY; ++y)
        for (int x = chunk->startX; x < chunk->endX; ++x) {
            // Such a chunk may reach over the map's edge, where GetRawTile must not be asked.
            bool isOnMap = x >= 0 && y >= 0 && x < width && y < height;
            chunk->spriteIds.push_back(isOnMap ? GetRawTile(x, y) : -1);
            hasTiles |= chunk->spriteIds.back() != -1;
        }
    if (!hasTiles) chunk->spriteIds.clear();
}

void Layer::DestroyGameData() {
    for (SpriteChunk* chunk : chunks) chunk->DestroyGameData();
    for (SpriteChunk* chunk : roomChunks) chunk->DestroyGameData();
    roomChunks.clear();
}
