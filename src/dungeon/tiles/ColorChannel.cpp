/*
 * Keeps a map's corner colours in a grid of chunks that get their memory at the first write. Reads
 * find their place through FindChunkAndCoordinate and fall back to clearColor, while writes go
 * through ChunkToChange, which makes what is lacking and marks the chunk dirty. Neighbouring
 * chunks both hold the corners on their border, so that the four corners of a tile can be read
 * from one chunk.
 */
#include "dungeon/tiles/ColorChannel.h"

#include "engine/math/Mathf.h"

CLASS(ColorChannel, Object);

// The counts round up, so that a partial chunk covers the rest: a width of 50 with divX 32 gives
// (50 + 31) / 32 = 2 columns.
ColorChannel::ColorChannel(int width, int height, int divX, int divY)
    : m_numColumns((width + divX - 1) / divX), m_numRows((height + divY - 1) / divY), m_divX(divX), m_divY(divY) {}

void ColorChannel::Create() { m_chunks.assign(m_numColumns * m_numRows, {}); }

const ColorChannel::Chunk* ColorChannel::FindChunkAndCoordinate(int x, int y, int& offset) const {
    // The clamp keeps the far border in the last chunk: with a width of 64 and divX 32, x = 64
    // gives column 1 and its extra corner 32, as there is no column 2.
    int column = Mathf::Clamp(x / m_divX, 0, m_numColumns - 1), row = Mathf::Clamp(y / m_divY, 0, m_numRows - 1);
    offset = (y - row * m_divY) * Stride() + x - column * m_divX;
    return IsEmpty() ? nullptr : &m_chunks[row * m_numColumns + column];
}

ColorChannel::Chunk& ColorChannel::ChunkToChange(int column, int row) {
    if (IsEmpty()) Create();
    Chunk& chunk = m_chunks[row * m_numColumns + column];
    if (chunk.colors.empty()) {
        Color32 clear = clearColor;
        chunk.colors.assign(Stride() * (m_divY + 1), clear);
        // As long as the list of colours, so that one offset serves for both.
        chunk.colorOverrides.assign(chunk.colors.size(), {clear, clear, clear, clear});
    }
    chunk.isDirty = true;
    return chunk;
}

Color ColorChannel::GetColor(int x, int y) const {
    int offset;
    const Chunk* chunk = FindChunkAndCoordinate(x, y, offset);
    return chunk && !chunk->colors.empty() ? Color(chunk->colors[offset]) : clearColor;
}

void ColorChannel::SetColor(int x, int y, Color color) {
    // Less one, so that a shared corner starts from the earlier chunk: with divX 32, x = 32 gives
    // column 0, corner 32, and isOnRight adds column 1, corner 0. Both must be written, or the two
    // copies would differ.
    int column = std::max(x - 1, 0) / m_divX, row = std::max(y - 1, 0) / m_divY;
    // A corner on the border belongs to the next chunk too.
    bool isOnRight = x != 0 && x % m_divX == 0 && column + 1 < m_numColumns;
    bool isOnTop = y != 0 && y % m_divY == 0 && row + 1 < m_numRows;
    for (int r = row; r <= row + isOnTop; ++r)
        for (int c = column; c <= column + isOnRight; ++c)
            ChunkToChange(c, r).colors[(y - r * m_divY) * Stride() + x - c * m_divX] = color;
}

void ColorChannel::SetTileColorGradient(int x, int y, Color32 bottomLeft, Color32 bottomRight, Color32 topLeft,
                                        Color32 topRight) {
    int offset;
    FindChunkAndCoordinate(x, y, offset);
    ChunkToChange(x / m_divX, y / m_divY).colorOverrides[offset] = {bottomLeft, bottomRight, topLeft, topRight};
}

void ColorChannel::Clear(Color color) {
    clearColor = color;
    // Emptied chunks are still marked dirty, because their colours have changed.
    for (Chunk& chunk : m_chunks) chunk = {true, {}, {}};
}

void ColorChannel::Optimize() {
    auto isClear = [clear = Color32(clearColor)](Color32 color) { return color == clear; };
    for (Chunk& chunk : m_chunks)
        if (std::ranges::all_of(chunk.colors, isClear) &&
            std::ranges::all_of(chunk.colorOverrides, [&](auto& c) { return std::ranges::all_of(c, isClear); }))
            chunk.colors = {}, chunk.colorOverrides = {};
}

void ColorChannel::ClearDirtyFlag() {
    for (Chunk& chunk : m_chunks) chunk.isDirty = false;
}
int ColorChannel::NumActiveChunks() const {
    return static_cast<int>(std::ranges::count_if(m_chunks, [](const Chunk& chunk) { return !chunk.colors.empty(); }));
}

Color ColorChannel::Interpolate(const Chunk& chunk, int offset, float fractionX, float fractionY) const {
    auto at = [&](int corner) { return Color(chunk.colors[offset + corner]); };
    return Color::Lerp(Color::Lerp(at(0), at(1), fractionX), Color::Lerp(at(Stride()), at(Stride() + 1), fractionX),
                       fractionY);
}
