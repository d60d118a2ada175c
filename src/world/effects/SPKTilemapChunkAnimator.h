#pragma once
#include "core/IntVector2.h"
#include "engine/core/Dictionary.h"

class Mesh;
class TilemapAnimatorTileManager;

// Moves the animated tiles of one chunk, which are a mesh of their own.
class SPKTilemapChunkAnimator : public Component {
public:
    // The animated tiles of each cell.
    static inline Dictionary<IntVector2, std::vector<Ref<TilemapAnimatorTileManager>>> PositionToAnimatorMap;
    static void ClearPerLevelData() { PositionToAnimatorMap.Clear(); }

    void Initialize(std::vector<Ref<TilemapAnimatorTileManager>> tiles, Mesh* mesh);
    void EachFrame() override;
    void WhenDestroyed() override;

private:
    std::vector<Ref<TilemapAnimatorTileManager>> m_tiles;  // linked ones belong to others
    Ref<Mesh> m_mesh;
    std::vector<Vector2> m_currentUVs;
};
