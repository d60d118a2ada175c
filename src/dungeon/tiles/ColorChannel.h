#pragma once
#include "engine/Core.h"

// The colours of a tile map, on the corners of its tiles. Corners go one further than the tiles in both directions.
class ColorChannel : public Object {
public:
    // The colours of one part of the map, row by row. A corner between two parts is in both. Both lists are empty while
    // all is the clear colour.
    struct Chunk {
        bool isDirty = false;
        std::vector<Color32> colors;
        std::vector<std::array<Color32, 4>> colorOverrides;  // of one tile alone, by its corners
    };

    ColorChannel(int width, int height, int divX, int divY);

    Color clearColor = Color::White();

    // Makes its chunks.
    void Create();
    void Delete() { m_chunks.clear(); }
    bool IsEmpty() const { return m_chunks.empty(); }
    Color GetColor(int x, int y) const;
    void SetColor(int x, int y, Color color);
    // Of one tile alone: the same colour on all its corners, or one for each.
    void SetTileColorOverride(int x, int y, Color32 color) { SetTileColorGradient(x, y, color, color, color, color); }
    void SetTileColorGradient(int x, int y, Color32 bottomLeft, Color32 bottomRight, Color32 topLeft, Color32 topRight);
    void Clear(Color color);
    // Frees chunks that are all of the clear colour.
    void Optimize();
    void ClearDirtyFlag();
    int NumActiveChunks() const;

    // The chunk that holds a tile, and the place of the tile's lower left corner in it. Null without chunks.
    const Chunk* FindChunkAndCoordinate(int x, int y, int& offset) const;
    // From one row of a chunk to the next.
    int Stride() const { return m_divX + 1; }
    // Between the four corners of the tile at that place; the fractions go from 0 to 1.
    Color Interpolate(const Chunk& chunk, int offset, float fractionX, float fractionY) const;

private:
    Chunk& ChunkToChange(int column, int row);

    int m_numColumns, m_numRows;
    int m_divX, m_divY;
    std::vector<Chunk> m_chunks;
};
