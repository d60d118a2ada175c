/*
 * Keeps a list of cells with tile effects and decides in each frame which of them spawn one. Cells
 * enter through RegisterCellVFX, and EachFrame passes them to Update, which follows the play style
 * of their metadata: once, on a random timer, or when the tile's animation reaches a given frame.
 * CreateVFX does the spawning and may refuse it when the camera is far away.
 */
#include "world/effects/TileVFXManager.h"

#include "core/OrvikTime.h"
#include "dungeon/Dungeon.h"
#include "engine/math/Random.h"
#include "render/TilesetIndexMetadata.h"
#include "run/GameManager.h"
#include "view/camera/CameraController.h"
#include "world/SpawnManager.h"
#include "world/effects/SPKTilemapChunkAnimator.h"
#include "world/effects/TilemapAnimatorTileManager.h"

CLASS(TileVFXManager, Component);

using VFXPlaystyle = TilesetIndexMetadata::VFXPlaystyle;

// A delay time of 3 with a variance of 1 gives something between 2 and 4.
static float DrawDelay(const TilesetIndexMetadata& metadata) {
    return Random::Range(metadata.tileVFXDelayTime - metadata.tileVFXDelayVariance,
                         metadata.tileVFXDelayTime + metadata.tileVFXDelayVariance);
}

TileVFXManager* TileVFXManager::Instance() {
    if (!s_instance) {
        // The first call needs a GameManager with a dungeon, as both are used unchecked.
        GameObject* floor = GameManager::Instance()->Dungeon()->gameObject();
        s_instance = floor->GetComponent<TileVFXManager>();
        if (!s_instance) s_instance = floor->AddComponent<TileVFXManager>();
    }
    return s_instance;
}

void TileVFXManager::RegisterCellVFX(IntVector2 cellPosition, TilesetIndexMetadata* metadata) {
    // A cell keeps the metadata it was first registered with.
    if (std::ranges::count(m_cells, cellPosition, &CellVFX::cell) > 0)
        return Log::Message("registering a cell twice!!!!!!");
    CellVFX vfx{cellPosition, metadata};
    // Somewhere within the first round.
    if (metadata->tileVFXPlaystyle == VFXPlaystyle::TIMED_REPEAT)
        vfx.cooldownRemaining = Random::Range(0.0f, DrawDelay(*metadata));
    m_cells.push_back(vfx);
}

void TileVFXManager::EachFrame() {
    if (Time::TimeScale() == 0) return;
    for (CellVFX& vfx : m_cells) Update(vfx);
}

void TileVFXManager::Update(CellVFX& vfx) {
    switch (vfx.metadata->tileVFXPlaystyle) {
        case VFXPlaystyle::CONTINUOUS:
            // std::exchange sets the flag and returns its old value, so this happens once for each
            // cell. Culling is ignored because a refused spawn would not be tried again.
            if (!std::exchange(vfx.hasBeenInstantiated, true)) CreateVFX(vfx, true);
            break;
        case VFXPlaystyle::TIMED_REPEAT:
            vfx.cooldownRemaining = std::max(0.0f, vfx.cooldownRemaining - OrvikTime::DeltaTime());
            if (vfx.cooldownRemaining > 0) break;
            CreateVFX(vfx, false);
            // A new delay is drawn even if the effect was culled, so a distant cell keeps its
            // rhythm.
            vfx.cooldownRemaining = DrawDelay(*vfx.metadata);
            break;
        case VFXPlaystyle::ON_ANIMATION_FRAME: UpdateOnAnimationFrame(vfx);
    }
}

void TileVFXManager::UpdateOnAnimationFrame(CellVFX& vfx) {
    const auto* tiles = SPKTilemapChunkAnimator::PositionToAnimatorMap.Find(vfx.cell);
    if (!tiles) return;
    for (const TilemapAnimatorTileManager* tile : *tiles) {
        if (tile->associatedMetadata != vfx.metadata) continue;
        // Only the arrival counts: a tile that stays on the frame for ten updates spawns one
        // effect, and leaving the frame clears the flag for the next round.
        bool isOnFrame = tile->CurrentFrame() == vfx.metadata->tileVFXAnimFrame;
        if (isOnFrame && !vfx.hasBeenInstantiated) CreateVFX(vfx, false);
        vfx.hasBeenInstantiated = isOnFrame;
    }
}

void TileVFXManager::CreateVFX(const CellVFX& vfx, bool ignoreCulling) {
    Vector2 position = vfx.cell.ToVector2() + vfx.metadata->tileVFXOffset;
    Vector3 camera = GameManager::Instance()->MainCameraController()->transform()->Position();
    // Vertical distance weighs 1.7 times as much, so 10 units up count like 17 sideways.
    float dx = camera.x - position.x, dy = (camera.y - position.y) * 1.7f;
    if (!ignoreCulling && dx * dx + dy * dy > GameManager::CUSTOM_CULL_SQR_DIST_THRESHOLD) return;
    SpawnManager::SpawnVFX(vfx.metadata->tileVFXPrefab, {position.x, position.y, position.y});
}
