#pragma once
#include "engine/Core.h"

class Mesh;
class RoomHandler;

// The tiles of one part of a layer, or of one room's share of it.
class SpriteChunk : public Object {
public:
    SpriteChunk(int startX, int startY, int endX, int endY) : startX(startX), startY(startY), endX(endX), endY(endY) {}

    bool dirty = false;              // changed since it was built
    int startX, startY, endX, endY;  // the ends are the first tiles outside
    Ref<RoomHandler> roomReference;
    std::vector<int> spriteIds;  // row by row, with their flags; none when all are empty
    Ref<GameObject> gameObject;
    Ref<Mesh> mesh;

    int Width() const { return endX - startX; }
    int Height() const { return endY - startY; }
    bool IsEmpty() const { return spriteIds.empty(); }
    // Forgets the chunks of the floor's rooms.
    static void ClearPerLevelData();
};
