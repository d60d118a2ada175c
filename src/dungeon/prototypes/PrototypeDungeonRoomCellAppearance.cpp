/*
 * Keeps a cell's tile indices per tileset, with a global set to fall back on. The list's places
 * are the bit positions of the tileset flags, and it grows only when an override is set, so
 * lookups and clearing check its size first.
 */
#include "dungeon/prototypes/PrototypeDungeonRoomCellAppearance.h"

#include "dungeon/GlobalDungeonDataValidTilesets.h"
#include "dungeon/cells/CellVisualData.h"
#include "dungeon/prototypes/PrototypeDungeonRoom.h"

RECORD(PrototypeIndexOverrideData, indices);
RECORD(PrototypeDungeonRoomCellAppearance, overrideDungeonMaterialIndex, IsPhantomCarpet, ForceDisallowGoop,
       OverrideFloorType, globalOverrideIndices, m_overrideIndices);

using Tileset = GlobalDungeonDataValidTilesets;

// Expects a single flag: 1 gives 0 and 8 gives 3. With several bits set, the lowest counts.
static size_t IndexOf(Tileset tileset) { return std::countr_zero(static_cast<uint32_t>(tileset)); }

bool PrototypeDungeonRoomCellAppearance::HasChanges() const { return *this != PrototypeDungeonRoomCellAppearance(); }

const std::vector<int>* PrototypeDungeonRoomCellAppearance::GetOverridesForTilemap(
    const PrototypeDungeonRoom* sourceRoom, Tileset tileset) const {
    // The room's flags come first: without this tileset among them, even the global indices don't
    // apply.
    if (!HasFlag(sourceRoom->overriddenTilesets, tileset)) return nullptr;
    size_t index = IndexOf(tileset);
    if (index < m_overrideIndices.size() && !m_overrideIndices[index].indices.empty())
        return &m_overrideIndices[index].indices;
    return globalOverrideIndices.indices.empty() ? nullptr : &globalOverrideIndices.indices;
}

// Leaves globalOverrideIndices out of account.
bool PrototypeDungeonRoomCellAppearance::HasAnyOverride() const {
    return std::ranges::any_of(m_overrideIndices, [](const auto& overrides) { return !overrides.indices.empty(); });
}

void PrototypeDungeonRoomCellAppearance::SetAllOverridesForTilemap(Tileset tileset, std::vector<int> overrides) {
    size_t index = IndexOf(tileset);
    // Setting place 3 in an empty list makes four entries. The three empty ones count as unset.
    if (index >= m_overrideIndices.size()) m_overrideIndices.resize(index + 1);
    m_overrideIndices[index].indices = std::move(overrides);
}

void PrototypeDungeonRoomCellAppearance::ClearOverrideForTilemap(Tileset tileset) {
    // Emptied, not erased, since erasing would shift later entries to other tilesets.
    if (size_t index = IndexOf(tileset); index < m_overrideIndices.size()) m_overrideIndices[index] = {};
}

void PrototypeDungeonRoomCellAppearance::ClearAllOverrideData() {
    m_overrideIndices.clear();
    globalOverrideIndices.indices.clear();
}
