#pragma once
#include "engine/Core.h"

// The colours of a tile map, on the corners of its tiles.
class ColorChannel : public Object {
public:
    ColorChannel(int width, int height, int divX, int divY);

    Color clearColor = Color::White();

    // Makes its chunks.
    void Create();
    void Delete();
    bool IsEmpty() const;
    Color GetColor(int x, int y) const;
    void SetColor(int x, int y, Color color);
    // Of one tile alone: the same colour on all its corners, or one for each.
    void SetTileColorOverride(int x, int y, Color32 color);
    void SetTileColorGradient(int x, int y, Color32 bottomLeft, Color32 bottomRight, Color32 topLeft, Color32 topRight);
    void Clear(Color color);
    void Optimize();
    void ClearDirtyFlag();
    int NumActiveChunks() const;
};
