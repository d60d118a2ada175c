#pragma once
#include "engine/Core.h"

class SpriteChunk;
class spkTileMap;

// Beside the tile's id, the high bits say how it lies.
FLAGS(spkTileFlags, None = 0x0, FlipX = 0x1000000, FlipY = 0x2000000, Rot90 = 0x4000000);

// One layer of a tile map. An empty cell is -1.
class Layer : public Object {
public:
    Layer(int hash, int width, int height, int divX, int divY);

    int hash = 0;  // names its LayerInfo
    int width = 0, height = 0;
    int numColumns = 0, numRows = 0;  // of chunks
    int divX = 0, divY = 0;           // the size of a chunk
    std::vector<Ref<SpriteChunk>> chunks;
    Ref<GameObject> gameObject;

    int GetTile(int x, int y) const;
    void SetTile(int x, int y, int tile);
    void ClearTile(int x, int y) { SetTile(x, y, -1); }
    spkTileFlags GetTileFlags(int x, int y) const;
    void SetTileFlags(int x, int y, spkTileFlags flags);
    // With the flags.
    int GetRawTile(int x, int y) const;
    void SetRawTile(int x, int y, int rawTile);

    SpriteChunk* GetChunk(int column, int row) const { return chunks[row * numColumns + column]; }
    bool IsEmpty() const { return chunks.empty(); }
    int NumActiveChunks() const;
    // Frees chunks without tiles.
    void Optimize();
    void OptimizeIncremental();
    void ClearDirtyFlag();
    void DestroyGameData(spkTileMap* tileMap);
};
