#pragma once
#include "engine/Core.h"

class EdgeCollider;
class Mesh;
class RoomHandler;

// An object that stands for a tile.
struct TilemapPrefabInstance {
    int x = 0, y = 0;
    Ref<GameObject> prefab;
    Ref<GameObject> instance;
};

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
    std::vector<TilemapPrefabInstance> tilePrefabs;
    std::vector<Ref<GameObject>> animatedTiles;  // one for each material
    std::vector<Ref<EdgeCollider>> edgeColliders;

    int Width() const { return endX - startX; }
    int Height() const { return endY - startY; }
    bool IsEmpty() const { return spriteIds.empty(); }
    void DestroyGameData();
    void DestroyAnimatedTiles();
};
