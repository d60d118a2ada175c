/*
 * Lays, renews and removes goop on a grid finer than the floor's cells. Each goop definition has
 * its own manager, with a dense list of cells and chunks that turn a position into an index of
 * that list. A shared map names the manager that owns a position, so a new kind of goop first
 * removes the old one there. The circles where no goop may lie are shared as well, and
 * AddGoopedPosition asks them before anything else is changed.
 */
#include "world/goop/DeadlyDeadlyGoopManager.h"

#include "dungeon/Dungeon.h"
#include "dungeon/Vector3Extensions_Cells.h"
#include "dungeon/rooms/RoomHandler.h"
#include "engine/gfx/MeshRenderer.h"
#include "engine/gfx/ParticleSystem.h"
#include "engine/math/Random.h"
#include "render/spkBaseSprite.h"
#include "run/GameManager.h"
#include "run/ResourceCache.h"
#include "run/StaticReferenceManager.h"
#include "world/SpawnManager.h"
#include "world/goop/GoopDefinition.h"
#include "world/goop/GoopGrid.h"

CLASS(DeadlyDeadlyGoopManager, Component, goopDefinition, goopDepth);

DeadlyDeadlyGoopManager::DeadlyDeadlyGoopManager() = default;
DeadlyDeadlyGoopManager::~DeadlyDeadlyGoopManager() = default;

// --- All kinds of a floor ---

template <class Action>
static void ForEachManager(Action action) {
    // Goes by index and asks for the size each time, so the loop stays valid if the action adds a
    // manager.
    for (size_t i = 0; i < StaticReferenceManager::AllGoops.size(); ++i)
        if (DeadlyDeadlyGoopManager* manager = StaticReferenceManager::AllGoops[i]) action(manager);
}

DeadlyDeadlyGoopManager* DeadlyDeadlyGoopManager::GetGoopManagerForGoopType(GoopDefinition* goopDef) {
    for (DeadlyDeadlyGoopManager* manager : StaticReferenceManager::AllGoops)
        if (manager && manager->goopDefinition == goopDef) return manager;
    GameObject* object = GameObject::Create("goop_" + goopDef->Name());
    // The object stays inactive until the definition is set and the manager is listed, so whatever
    // runs on activation finds both.
    object->SetActive(false);
    auto* manager = object->AddComponent<DeadlyDeadlyGoopManager>();
    manager->goopDefinition = goopDef;
    StaticReferenceManager::AllGoops.emplace_back(manager);
    object->SetActive(true);
    return manager;
}

void DeadlyDeadlyGoopManager::ClearPerLevelData() {
    StaticReferenceManager::AllGoops.clear();
    allGoopPositionMap.Clear();
    // Ids of circles count from 0 again after this, so none may be kept from one floor to the
    // next.
    m_goopExceptions.clear();
}

void DeadlyDeadlyGoopManager::ReinitializeData() {
    ForEachManager([](auto* manager) { manager->ReinitializeArrays(); });
}

void DeadlyDeadlyGoopManager::WhenCreated() {
    ReinitializeArrays();
    InitializeParticleSystems();
}

void DeadlyDeadlyGoopManager::ReinitializeArrays() {
    const Dungeon* floor = GameManager::Instance()->Dungeon();
    if (!floor || !floor->data) return;
    int columns = (floor->Width() + CHUNK_SIZE - 1) / CHUNK_SIZE,
        rows = (floor->Height() + CHUNK_SIZE - 1) / CHUNK_SIZE;
    // Chunks know their own position, so they can move to a grid of another width. With 5 columns
    // chunk (2, 1) lies at 1 * 5 + 2 = 7, and with 8 columns at 10. The cells themselves stay in
    // the list.
    std::vector<std::unique_ptr<Chunk>> chunks(static_cast<size_t>(columns) * rows);
    for (std::unique_ptr<Chunk>& chunk : m_chunks)
        if (chunk && chunk->position.x < columns && chunk->position.y < rows)
            chunks[chunk->position.y * columns + chunk->position.x] = std::move(chunk);
    m_chunks = std::move(chunks);
    m_chunkColumns = columns;
}

// --- Cells ---

// Past the end for cells outside the floor.
size_t DeadlyDeadlyGoopManager::ChunkIndexOf(IntVector2 cell) const {
    // A column too far right must be caught here, or it would wrap into the next row: with 10
    // columns, chunk (10, 0) would give index 10, which is (0, 1). A row too high needs no test,
    // as its index is past the end anyway.
    if (cell.x < 0 || cell.y < 0 || cell.x >= m_chunkColumns * kChunkCells) return m_chunks.size();
    return cell.y / kChunkCells * m_chunkColumns + cell.x / kChunkCells;
}

DeadlyDeadlyGoopManager::Chunk* DeadlyDeadlyGoopManager::ChunkOf(IntVector2 cell) const {
    size_t index = ChunkIndexOf(cell);
    return index < m_chunks.size() ? m_chunks[index].get() : nullptr;
}

const GoopPositionData* DeadlyDeadlyGoopManager::Find(IntVector2 cell) const {
    Chunk* chunk = ChunkOf(cell);
    // An index of -1 marks a place in the chunk without goop of this kind.
    int index = chunk ? chunk->At(cell) : -1;
    return index < 0 ? nullptr : &m_cells[index];
}

GoopPositionData* DeadlyDeadlyGoopManager::Find(IntVector2 cell) {
    return const_cast<GoopPositionData*>(std::as_const(*this).Find(cell));
}

void DeadlyDeadlyGoopManager::AddGoopedPosition(IntVector2 pos, float radiusFraction, bool suppressSplashes,
                                                int sourceId, int sourceFrameCount) {
    if (GameManager::Instance()->IsLoadingLevel() || IsUngoopable(pos)) return;
    if (GoopPositionData* known = Find(pos)) return Refresh(*known, radiusFraction, suppressSplashes, sourceId);

    CellData* floorCell = GetCell(GoopGrid::CornerOf(pos));
    if (!floorCell || !Accepts(pos, floorCell)) return;
    // From here on -1 stands for the current frame.
    if (sourceFrameCount == -1) sourceFrameCount = Time::FrameCount();
    bool wasBurning = false;
    if (Ref<DeadlyDeadlyGoopManager>* owner = allGoopPositionMap.Find(pos); owner && *owner) {
        const GoopPositionData* covered = (*owner)->Find(pos);
        // Newer goop wins over older. If the other kind was laid in frame 120 and this source
        // dates from frame 100, the old one stays. Eternal goop is not replaced at all.
        if (covered && (covered->frameGooped > sourceFrameCount || covered->eternal)) return;
        // Must be read before the removal, which moves or drops the entry that covered points to.
        // The fire then passes to the new goop.
        wasBurning = covered && covered->IsOnFire;
        (*owner)->RemoveGoopedPosition(pos);
    }

    // The reference points into the list, so no cell may be added or removed while it is in use.
    GoopPositionData& cell = Insert(pos);
    cell.remainingLifespan = goopDefinition->GetLifespan(radiusFraction);
    cell.lastSourceID = sourceId;
    cell.frameGooped = sourceFrameCount;
    if (!suppressSplashes) MaybeSplash(pos, 0.02f);
    cell.eternal = goopDefinition->eternal;
    cell.selfIgnites = goopDefinition->SelfIgnites;
    cell.remainingTimeTilSelfIgnition = goopDefinition->selfIgniteDelay;
    if (RoomHandler* room = GetAbsoluteRoom(GoopGrid::CornerOf(pos))) room->RegisterGoopManagerInRoom(this);
    if (floorCell->cellVisualData.floorType == CellVisualData::CellFloorType::Ice) FreezeCell(cell);
    if (wasBurning) IgniteCell(cell);
    SetDirty(pos);
    floorCell->OnCellGooped(floorCell);
}

void DeadlyDeadlyGoopManager::Refresh(GoopPositionData& cell, float radiusFraction, bool suppressSplashes,
                                      int sourceId) {
    if (cell.remainingLifespan < goopDefinition->fadePeriod) SetDirty(cell.goopPosition);
    // Burning goop whose lifetime depends on fire is set back to its burning time instead, and
    // only if some is left, so a spent cell is not revived.
    if (!cell.IsOnFire || !goopDefinition->ignitionChangesLifetime) {
        bool isNewSource = cell.lastSourceID == -1 || cell.lastSourceID != sourceId;
        if (!suppressSplashes && isNewSource) MaybeSplash(cell.goopPosition, 0.001f);
        // A weak splash cannot shorten the life: with 3 seconds left and 2 offered, 3 remain.
        cell.remainingLifespan = std::max(cell.remainingLifespan, goopDefinition->GetLifespan(radiusFraction));
        cell.lifespanOverridden = true;
        cell.HasPlayedFireOutro = false;
        cell.hasBeenFrozen = false;
    } else if (cell.remainingLifespan > 0) {
        cell.remainingLifespan = goopDefinition->ignitedLifetime;
    }
    cell.lastSourceID = sourceId;
}

// About three quarters of the cells on a wall's face, always the same ones.
bool DeadlyDeadlyGoopManager::Accepts(IntVector2 pos, CellData* floorCell) const {
    constexpr float kShareOfWallCells = 0.75f;
    if (floorCell->forceDisallowGoop) return false;
    if (goopDefinition->CanBeFrozen) {
        if (floorCell->cellVisualData.absorbsDebris) return false;
        // This changes the floor as well as answering, and does so even if the cell is then
        // refused for its type.
        GameManager::Instance()->Dungeon()->data->SolidifyLavaInCell(floorCell->position);
    }
    return floorCell->type == CellType::FLOOR || floorCell->forceAllowGoop ||
           (floorCell->IsLowerFaceWall() && pos.GetHashedRandomValue() <= kShareOfWallCells);
}

GoopPositionData& DeadlyDeadlyGoopManager::Insert(IntVector2 pos) {
    if (ChunkIndexOf(pos) >= m_chunks.size()) ReinitializeArrays();  // the floor came later
    std::unique_ptr<Chunk>& chunk = m_chunks[ChunkIndexOf(pos)];
    if (!chunk) chunk = std::make_unique<Chunk>(pos / kChunkCells);
    // The index is the size before the new cell is appended, so this has to come first.
    chunk->At(pos) = static_cast<int>(m_cells.size());
    ++chunk->cellCount;
    GoopPositionData& cell = m_cells.emplace_back();
    cell.goopPosition = pos;
    for (int i = 0; i < 8; ++i) {
        GoopPositionData* neighbor = Find(pos + IntVector2::CardinalsAndOrdinals()[i]);
        if (!neighbor) continue;
        cell.SetNeighbor(i, true);
        // The eight directions have to run in a circle, so that four steps on is the opposite one:
        // direction 1 here is 5 as seen from the neighbour, and 6 is 2.
        neighbor->SetNeighbor((i + 4) % 8, true);
    }
    cell.GoopUpdateBin = static_cast<uint8_t>(Random::Range(0, kUpdateBins));
    allGoopPositionMap[pos] = this;
    return cell;
}

void DeadlyDeadlyGoopManager::RemoveGoopedPosition(IntVector2 pos) {
    Chunk* chunk = ChunkOf(pos);
    int index = chunk ? chunk->At(pos) : -1;
    if (index < 0) return;
    for (int i = 0; i < 8; ++i)
        if (GoopPositionData* neighbor = Find(pos + IntVector2::CardinalsAndOrdinals()[i]))
            neighbor->SetNeighbor((i + 4) % 8, false);
    // The last one takes its place in the list.
    ChunkOf(m_cells.back().goopPosition)->At(m_cells.back().goopPosition) = index;
    m_cells[index] = m_cells.back();
    m_cells.pop_back();
    // Comes after the move, because the removed cell may itself be the last one. In that case the
    // move writes its index back, and this line clears it.
    chunk->At(pos) = -1;
    --chunk->cellCount;
    allGoopPositionMap.Remove(pos);
    SetDirty(pos);
}

void DeadlyDeadlyGoopManager::MaybeSplash(IntVector2 pos, float chance) const {
    static const ShaderProperty kTintColor = "_TintColor";
    // A chance of 0.02 gives a splash for about one new cell in fifty, and 0.001 for one renewal
    // in a thousand.
    if (Random::Value() >= chance) return;
    GameObject* original = ResourceCache::Acquire("Global VFX/Generic_Goop_Splash");
    GameObject* splash = original ? SpawnManager::SpawnVFX(original, ToVector3ZisY(GoopGrid::CornerOf(pos))) : nullptr;
    spkBaseSprite* sprite = splash ? splash->GetComponent<spkBaseSprite>() : nullptr;
    if (!sprite) return;
    sprite->SetUsesOverrideMaterial(true);
    sprite->GetComponent<Renderer>()->OwnMaterial()->SetColor(kTintColor, goopDefinition->baseColor32);
}

void DeadlyDeadlyGoopManager::RemoveGoopCircle(Vector2 center, float radius) {
    if (m_cells.empty()) return;
    GoopGrid::ForEachCellAround(center, radius, [&](IntVector2 cell, float distance) {
        // The distance is in goop cells and the radius in world units, so a radius of twice
        // GOOP_GRID_SIZE reaches cells less than 2 away. The walk is over positions and not over
        // the list, so removing cells does not upset it.
        if (distance < radius / GOOP_GRID_SIZE) RemoveGoopedPosition(cell);
    });
}

void DeadlyDeadlyGoopManager::DelayedClearGoopsInRadius(Vector2 centerPosition, float radius) {
    ForEachManager([&](auto* manager) { manager->RemoveGoopCircle(centerPosition, radius); });
}

void DeadlyDeadlyGoopManager::ForceClearGoopsInCell(IntVector2 cellPos) {
    ForEachManager([&](auto* manager) {
        // The corners span a whole floor cell, so all goop cells within it are cleared, of every
        // kind.
        GoopGrid::ForEachCell(cellPos.ToVector2(), cellPos.ToVector2(1, 1),
                              [&](IntVector2 cell) { manager->RemoveGoopedPosition(cell); });
    });
}

// --- Questions ---

// Goop that fades is harmless, as if there were none.
const GoopPositionData* DeadlyDeadlyGoopManager::FindHarmful(Vector2 position) const {
    const GoopPositionData* cell = m_cells.empty() ? nullptr : Find(GoopGrid::CellAt(position));
    // With a fade period of 1, a cell with 1.5 left is harmful and one with exactly 1 is not.
    return cell && cell->remainingLifespan > goopDefinition->fadePeriod ? cell : nullptr;
}

bool DeadlyDeadlyGoopManager::IsPositionInGoop(Vector2 position) const { return FindHarmful(position); }

bool DeadlyDeadlyGoopManager::IsPositionOnFire(Vector2 position) const {
    const GoopPositionData* cell = FindHarmful(position);
    return cell && cell->IsOnFire;
}

bool DeadlyDeadlyGoopManager::IsPositionFrozen(Vector2 position) const {
    const GoopPositionData* cell = FindHarmful(position);
    return cell && cell->IsFrozen;
}

int DeadlyDeadlyGoopManager::CountGoopCircle(Vector2 center, float radius) const {
    int count = 0;
    if (m_cells.empty()) return count;
    GoopGrid::ForEachCellAround(center, radius, [&](IntVector2 cell, float distance) {
        // Fading goop is counted here, unlike in the questions about a single position.
        count += distance < radius / GOOP_GRID_SIZE && Find(cell);
    });
    return count;
}

int DeadlyDeadlyGoopManager::CountGoopsInRadius(Vector2 centerPosition, float radius) {
    int count = 0;
    ForEachManager([&](auto* manager) { count += manager->CountGoopCircle(centerPosition, radius); });
    return count;
}

// --- Circles without goop ---

bool DeadlyDeadlyGoopManager::IsUngoopable(IntVector2 pos) {
    Vector2 center = (pos.ToCenterVector2()) * GOOP_GRID_SIZE;
    return std::ranges::any_of(m_goopExceptions, [&](const auto& exception) {
        // Compares squares to spare a root. A radius of 3 is kept as 9, so a cell centre 2.9 away
        // (8.41) is barred and one exactly 3 away is not.
        return exception && (exception->first - center).SqrMagnitude() < exception->second;
    });
}

int DeadlyDeadlyGoopManager::RegisterUngoopableCircle(Vector2 center, float radius) {
    // The circle is entered before the goop in it is cleared, so none can be laid there
    // afterwards. Its id is its place in the list.
    m_goopExceptions.emplace_back(std::pair(center, radius * radius));
    DelayedClearGoopsInRadius(center, radius);
    return static_cast<int>(m_goopExceptions.size()) - 1;
}

void DeadlyDeadlyGoopManager::UpdateUngoopableCircle(int id, Vector2 center, float radius) {
    if (id < 0 || id >= std::ssize(m_goopExceptions) || !m_goopExceptions[id]) return;
    // Goop may be laid again in the part that the circle has left, but what was cleared there does
    // not come back.
    m_goopExceptions[id] = std::pair(center, radius * radius);
    DelayedClearGoopsInRadius(center, radius);
}

void DeadlyDeadlyGoopManager::DeregisterUngoopableCircle(int id) {
    // The slot is emptied and not erased, because erasing it would shift the ids of all later
    // circles.
    if (id >= 0 && id < std::ssize(m_goopExceptions)) m_goopExceptions[id].reset();
}
