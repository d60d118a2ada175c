#pragma once
#include "core/IntVector2.h"
#include "engine/gfx/Texture.h"

class DungeonData;
class RoomHandler;

// A small picture of the cells in view, from which the shaders of the whole picture tell what to hide: red covers the
// cells of rooms that nobody knows, green shows how far a cell's room has been seen, alpha how bright the cell is.
class OcclusionLayer {
public:
    explicit OcclusionLayer(Texture* texture) : m_occlusionTexture(texture) {}

    int textureMultiplier = 1;           // texels for a cell, each way
    bool usesTexturedOcclusion = false;  // something else covers the rooms, and cells have hard edges

    // Of so many cells from the base on.
    Texture* GenerateOcclusionTexture(IntVector2 base, IntVector2 size, const DungeonData& grid);
    // Where the last one began.
    IntVector2 CachedBase() const { return m_cachedBase; }
    Texture* SourceOcclusionTexture() const { return m_occlusionTexture; }

    float GetRValueForCell(IntVector2 cell, const DungeonData& grid) const;
    float GetGValueForCell(IntVector2 cell, const DungeonData& grid) const;
    // Smoothed over the cells around, but never darker than the cell itself.
    float GetCellOcclusion(IntVector2 cell, const DungeonData& grid) const;

private:
    void FindPlayerRooms();
    Color32 GetInterpolatedValueAtPoint(IntVector2 cell, const DungeonData& grid) const;
    bool IsNextToPlayer(const RoomHandler* room) const;

    Ref<Texture> m_occlusionTexture;
    std::vector<Color32> m_colorCache;
    IntVector2 m_cachedBase;
    std::vector<const RoomHandler*> m_playerRooms;  // of those who live
};
