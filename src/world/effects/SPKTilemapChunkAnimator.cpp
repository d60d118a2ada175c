/*
 * Animates a chunk's tiles by letting each of them edit a copy of the mesh's UVs, which goes back
 * to the mesh only after a change.
 */
#include "world/effects/SPKTilemapChunkAnimator.h"

#include "core/OrvikTime.h"
#include "engine/gfx/Mesh.h"
#include "world/effects/TilemapAnimatorTileManager.h"

CLASS(SPKTilemapChunkAnimator, Component);

void SPKTilemapChunkAnimator::Initialize(std::vector<Ref<TilemapAnimatorTileManager>> tiles, Mesh* mesh) {
    m_tiles = std::move(tiles);
    m_mesh = mesh;
    for (const Vertex& vertex : mesh->Vertices()) m_currentUVs.push_back(vertex.uv);
    for (TilemapAnimatorTileManager* tile : m_tiles) {
        tile->animator = this;
        for (TilemapAnimatorTileManager* linked : tile->linkedManagers) linked->animator = this;
    }
}

void SPKTilemapChunkAnimator::EachFrame() {
    bool hasChanged = false;
    // The |= calls each tile even after one has changed; a short-circuiting || would leave the
    // others' time standing.
    for (TilemapAnimatorTileManager* tile : m_tiles)
        hasChanged |= tile->UpdateRelevantSection(m_currentUVs, OrvikTime::DeltaTime());
    if (hasChanged) m_mesh->SetUVs(m_currentUVs);
}

// The map is static and outlives the chunk, so its tiles and their linked ones must be taken out
// here.
void SPKTilemapChunkAnimator::WhenDestroyed() {
    auto forget = [](TilemapAnimatorTileManager* tile) {
        if (auto* tiles = PositionToAnimatorMap.Find(tile->worldPosition)) std::erase(*tiles, tile);
    };
    for (TilemapAnimatorTileManager* tile : m_tiles) {
        forget(tile);
        std::ranges::for_each(tile->linkedManagers, forget);
    }
}
