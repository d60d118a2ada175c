/*
 * Bakes a block of dungeon cells into a texture in which a cell fills a square of
 * textureMultiplier by textureMultiplier equal texels. Each run first gathers the rooms of living
 * players, then works out red, green and the smoothed darkness cell by cell, and uploads the
 * cached colours in one go. Red depends on that room list, so a call of GetRValueForCell from
 * outside works with the rooms found by the last run.
 */
#include "view/OcclusionLayer.h"

#include "actors/HealthHaver.h"
#include "dungeon/cells/CellData.h"
#include "dungeon/cells/DungeonData.h"
#include "dungeon/rooms/RoomHandler.h"
#include "engine/math/Mathf.h"
#include "player/PlayerController.h"
#include "run/GameManager.h"
#include "run/WhoPlays.h"

using Visibility = RoomHandlerVisibilityStatus;

// Two players in one room enter it twice, which doesn't matter because the list is only searched.
void OcclusionLayer::FindPlayerRooms() {
    m_playerRooms.clear();
    for (const PlayerController* player : PlayersHere())
        if (!player->healthHaver()->IsDead() && player->CurrentRoom()) m_playerRooms.push_back(player->CurrentRoom());
}

Texture* OcclusionLayer::GenerateOcclusionTexture(IntVector2 base, IntVector2 size, const DungeonData& grid) {
    FindPlayerRooms();
    int width = size.x * textureMultiplier, height = size.y * textureMultiplier;
    // The texture handed to the constructor is itself drawn over if its size fits. Otherwise a new
    // one takes its place, so use the returned pointer and not one kept from before.
    if (!m_occlusionTexture || m_occlusionTexture->Width() != width || m_occlusionTexture->Height() != height) {
        m_occlusionTexture = New<Texture>(width, height);
        m_occlusionTexture->filter = TextureFilter::Linear;
    }
    // While a level loads, the loop below is skipped and whatever the cache holds is uploaded as
    // it is.
    m_colorCache.resize(static_cast<size_t>(width) * height);
    m_cachedBase = base;
    if (!GameManager::Instance()->IsLoadingLevel())
        for (int y = 0; y < size.y; ++y)
            for (int x = 0; x < size.x; ++x) {
                Color32 color = GetInterpolatedValueAtPoint(base + IntVector2(x, y), grid);
                // With a multiplier of 2 and 10 cells across, width is 20, and cell (3, 1) fills
                // indices 46 to 47 and 66 to 67.
                for (int row = 0; row < textureMultiplier; ++row)
                    std::fill_n(m_colorCache.begin() + (y * textureMultiplier + row) * width + x * textureMultiplier,
                                textureMultiplier, color);
            }
    m_occlusionTexture->SetPixels(m_colorCache);
    return m_occlusionTexture;
}

Color32 OcclusionLayer::GetInterpolatedValueAtPoint(IntVector2 cell, const DungeonData& grid) const {
    // The colour functions index the grid directly, so cells outside must be turned away first.
    if (!grid.CheckInBounds(cell)) return {};
    float occlusion = Mathf::Clamp01(GetCellOcclusion(cell, grid));
    // Squaring favours brightness: an occlusion of 0.5 still leaves an alpha of 0.75.
    return Color(GetRValueForCell(cell, grid), GetGValueForCell(cell, grid), 0, 1 - occlusion * occlusion);
}

float OcclusionLayer::GetCellOcclusion(IntVector2 cell, const DungeonData& grid) const {
    static constexpr float kKernel[] = {0.12f, 0.25f, 0.3f, 0.25f, 0.12f};
    auto at = [&](int x, int y) {
        const CellData* found = grid.GetCellSafe(x, y);
        return found ? found->occlusionData.cellOcclusion : 1;
    };
    float own = at(cell.x, cell.y);
    // The kernel reaches two cells out, so cells nearer to the border keep their raw value.
    if (own == 0 || usesTexturedOcclusion || !grid.CheckInBounds(cell, 2)) return own;
    float sum = 0, weights = 0;
    for (int dx = -2; dx <= 2; ++dx)
        for (int dy = -2; dy <= 2; ++dy) {
            float weight = kKernel[dx + 2] * kKernel[dy + 2];
            sum += weight * at(cell.x + dx, cell.y + dy);
            weights += weight;
        }
    // The kernel adds up to 1.04 along an axis and 1.0816 over the square, hence the division.
    return std::min(own, sum / weights);
}

float OcclusionLayer::GetGValueForCell(IntVector2 cell, const DungeonData& grid) const {
    const CellData* found = grid[cell];
    if (!found) return 0;
    // Of the walls, lower faces pass, and higher ones only without textured occlusion.
    if (found->type == CellType::WALL && !grid.isFaceWallLower(cell.x, cell.y) &&
        (usesTexturedOcclusion || !grid.isFaceWallHigher(cell.x, cell.y)))
        return 0;
    const RoomHandler* room = found->nearestRoom;
    if (!room) return 0;
    if (room->visibility() == Visibility::CURRENT) return 1 - found->occlusionData.minCellOccluionHistory;
    return room->hasEverBeenVisited && room->visibility() != Visibility::REOBSCURED ? 1 : 0;
}

// Searches the connections of the players' rooms, so a link recorded only in the other room
// doesn't count.
bool OcclusionLayer::IsNextToPlayer(const RoomHandler* room) const {
    return std::ranges::any_of(m_playerRooms, [&](const RoomHandler* playerRoom) {
        return std::ranges::find(playerRoom->connectedRooms, room) != playerRoom->connectedRooms.end();
    });
}

float OcclusionLayer::GetRValueForCell(IntVector2 cell, const DungeonData& grid) const {
    auto [x, y] = cell;
    auto isExit = [&](int cellX, int cellY) {
        const CellData* other = grid.GetCellSafe(cellX, cellY);
        return other && other->isExitCell;
    };
    const CellData* found = grid[cell];
    if (usesTexturedOcclusion || !found || isExit(x, y) || isExit(x, y - 2)) return 0;
    if (found->type == CellType::WALL && !grid.isAnyFaceWall(x, y)) return 0;
    // The rim stays uncovered: in a grid of 100 by 100, x of 0 or 99 and y of 0 to 2 or 99.
    if (x < 1 || x > grid.Width() - 2 || y < 3 || y > grid.Height() - 2) return 0;

    const RoomHandler* room = found->parentRoom ? found->parentRoom : found->nearestRoom;
    if (room && room->IsVisible()) return 0;
    if (!IsNextToPlayer(room)) return 1;
    // Hidden rooms next to the player's stay covered but for their doorways.
    bool isAtDoor = found->isExitNonOccluder || isExit(x, y - 1) || isExit(x, y - 2) || (y >= 4 && isExit(x, y - 3)) ||
                    (x >= 2 && isExit(x - 1, y)) || isExit(x + 1, y);
    return isAtDoor ? 0 : 1;
}
