#pragma once
#include "engine/Core.h"

class RoomHandler;
class SpriteChunk;

// Beside the tile's id, the high bits say how it lies.
FLAGS(spkTileFlags, None = 0x0, FlipX = 0x1000000, FlipY = 0x2000000, Rot90 = 0x4000000);

// One layer of a tile map. An empty cell is -1. Coordinates must lie on the map.
class Layer : public Object {
public:
    Layer(int hash, int width, int height, int divX, int divY);

    int hash = 0;  // names its LayerInfo
    int width = 0, height = 0;
    int numColumns = 0, numRows = 0;  // of chunks
    int divX = 0, divY = 0;           // the size of a chunk
    std::vector<Ref<SpriteChunk>> chunks;
    std::vector<Ref<SpriteChunk>> roomChunks;  // as the last build left them
    Ref<GameObject> gameObject;

    int GetTile(int x, int y) const;
    // Keeps the flags.
    void SetTile(int x, int y, int tile);
    void ClearTile(int x, int y) { SetTile(x, y, -1); }
    spkTileFlags GetTileFlags(int x, int y) const;
    // Only where there is a tile.
    void SetTileFlags(int x, int y, spkTileFlags flags);
    // With the flags.
    int GetRawTile(int x, int y) const;
    void SetRawTile(int x, int y, int rawTile);

    SpriteChunk* GetChunk(int column, int row) const { return chunks[row * numColumns + column]; }
    bool IsEmpty() const { return chunks.empty(); }
    int NumActiveChunks() const;
    // Frees changed chunks that have no tiles left.
    void OptimizeIncremental();
    void ClearDirtyFlag();
    // Copies this layer's tiles to a chunk that lies across the others.
    void CreateOverrideChunk(SpriteChunk* chunk) const;
    void DestroyGameData();

private:
    SpriteChunk* FindChunkAndCoordinate(int x, int y, int& offset) const;
};
