/*
 * Looks after three things on the grid: doors, damaging lava and animated floor tiles. The doors
 * map holds a controller under both cells that it covers, so a lookup is direct but removal has to
 * find all entries; registration also marks the cells around the door. Solidifying lava clears the
 * damage of a cell and sends sizzle particles through one shared system, which is fetched on first
 * use.
 */
#include "core/Vector2Extensions.h"
#include "dungeon/cells/DungeonData.h"
#include "dungeon/rooms/DungeonDoorController.h"
#include "engine/gfx/ParticleSystem.h"
#include "engine/math/Mathf.h"
#include "engine/scene/Scene.h"
#include "run/OrvikResources.h"
#include "world/effects/SPKTilemapChunkAnimator.h"
#include "world/effects/TilemapAnimatorTileManager.h"

// --- Doors: each covers two cells ---

DungeonDoorController* DungeonData::GetDoorAtPosition(IntVector2 position) const {
    const Ref<DungeonDoorController>* door = doors.Find(position);
    return door ? door->Get() : nullptr;
}

static IntVector2 AcrossDoor(bool northSouth) { return northSouth ? IntVector2::Right() : IntVector2::Up(); }

void DungeonData::RegisterDoor(IntVector2 position, DungeonDoorController* door, IntVector2 subsidiaryDoorPosition) {
    if (doors.Contains(position)) return;
    auto mark = [this](IntVector2 cell, bool CellData::* flag) {
        if (CellData* marked = GetCellSafe(cell)) marked->*flag = true;
    };
    // A north-south door marks a block of two by two cells, the other kind just its own two, one
    // above the other.
    auto markFrame = [&](IntVector2 corner, bool northSouth) {
        mark(corner, &CellData::isDoorFrameCell);
        mark(corner + AcrossDoor(northSouth), &CellData::isDoorFrameCell);
        if (!northSouth) return;
        mark(corner + IntVector2::Up(), &CellData::isDoorFrameCell);
        mark(corner + IntVector2::One(), &CellData::isDoorFrameCell);
    };
    // An entry that is already there wins, so a door that overlaps another does not displace it.
    auto add = [this](IntVector2 cell, DungeonDoorController* added) {
        if (!doors.Contains(cell)) doors[cell] = added;
    };

    add(position, door);
    add(position + AcrossDoor(door->northSouth), door);
    markFrame(position, door->northSouth);
    if (door->northSouth) {
        mark(position, &CellData::isExitNonOccluder);
        mark(position + IntVector2::Right(), &CellData::isExitNonOccluder);
    } else {
        // A door at (10, 20) marks x from 8 to 12 in row 21, and x from 9 to 11 in rows 20 and 22,
        // which makes 11 cells.
        for (int x = -2; x <= 2; ++x) mark(position + IntVector2(x, 1), &CellData::isExitNonOccluder);
        for (int x = -1; x <= 1; ++x)
            for (int y : {0, 2}) mark(position + IntVector2(x, y), &CellData::isExitNonOccluder);
    }
    DungeonDoorController* subsidiary = door->subsidiaryDoor;
    if (!subsidiary) return;
    add(subsidiaryDoorPosition, subsidiary);
    add(subsidiaryDoorPosition + AcrossDoor(subsidiary->northSouth), subsidiary);
    markFrame(subsidiaryDoorPosition, subsidiary->northSouth);
}

void DungeonData::FakeRegisterDoorFeet(IntVector2 position, bool northSouth) {
    for (IntVector2 cell : {position, position + AcrossDoor(northSouth)})
        if (CellData* feet = GetCellSafe(cell)) feet->cellVisualData.doorFeetOverrideMode = northSouth ? 1 : 2;
}

void DungeonData::DestroyDoorAtPosition(IntVector2 position) {
    // Holding a Ref keeps the door alive until the end, though its entries in the map are removed
    // first.
    Ref<DungeonDoorController> door = GetDoorAtPosition(position);
    if (!door) return;
    // The cells are collected first because removing entries while walking through the map would
    // disturb the walk. A subsidiary door is a controller of its own, so its entries stay.
    std::vector<IntVector2> cells;
    for (auto [cell, other] : doors)
        if (other == door) cells.push_back(cell);
    for (IntVector2 cell : cells) doors.Remove(cell);
    door->gameObject()->Destroy();
}

// --- Lava ---

void DungeonData::SolidifyLavaInRadius(Vector2 position, float radius) {
    // The box is only a rough bound; the distance to the middle of a cell decides. Around (5.5,
    // 5.5) with a radius of 1.5 nine cells qualify: the diagonal ones are 1.41 away, the next
    // straight ones already 2.
    IntVector2 reach(Mathf::CeilToInt(radius), Mathf::CeilToInt(radius));
    IntVector2 first = ToIntVector2(position) - reach, last = ToIntVector2(position, VectorConversions::Ceil) + reach;
    for (int x = first.x; x <= last.x; ++x)
        for (int y = first.y; y <= last.y; ++y)
            if (Vector2::Distance(IntVector2(x, y).ToCenterVector2(), position) <= radius) SolidifyLavaInCell({x, y});
}

void DungeonData::SolidifyLavaInCell(IntVector2 cell) {
    CellData* lava = GetCellSafe(cell);
    // A cell that has solidified stops here the next time, so overlapping circles do not make it
    // sizzle again.
    if (!lava || !lava->doesDamage) return;
    lava->doesDamage = false;
    if (!m_sizzleSystem) InitializeSizzleSystem();
    auto sizzle = [&] {
        Vector2 place = cell.ToCenterVector2() + Random::InsideUnitCircle() / 3;
        SpawnWorldParticle(m_sizzleSystem, {place.x, place.y, static_cast<float>(cell.y)});
    };
    sizzle();
    if (Random::Value() < 0.5f) sizzle();
}

void DungeonData::InitializeSizzleSystem() {
    constexpr const char* kName = "Tombrel_Sizzle_Main";
    GameObject* object = FindObject(kName);
    if (!object) {
        const GameObject* original = OrvikResources::Load("Particles/Tombrel_Sizzle_Main");
        if (!original) return;
        object = GameObject::Instantiate(original, Vector3());
        object->SetName(kName);
    }
    m_sizzleSystem = object->GetComponent<ParticleSystem>();
}

void DungeonData::SpawnWorldParticle(ParticleSystem* system, Vector3 worldPos) {
    if (!system) return;
    Particle particle = system->NewParticle();
    particle.position = worldPos;
    particle.velocity = {};
    // If the random value is 1, the product is 4294967296, one more than a uint32_t can hold,
    // hence the cap. A value of 0.5 gives 2147483648.
    particle.randomSeed = static_cast<uint32_t>(std::min(Random::Value() * 4294967296.0, 4294967295.0));
    system->Emit(particle);
}

// --- Animated tiles ---

static std::span<const Ref<TilemapAnimatorTileManager>> AnimatedTilesOf(const DungeonData& data, IntVector2 cell) {
    // The returned span looks straight into the list kept in this map, so it must not outlive the
    // loop that uses it. Cells that are not floor give an empty span, and the loops then do
    // nothing.
    const auto* tiles = SPKTilemapChunkAnimator::PositionToAnimatorMap.Find(cell);
    if (!tiles || data.GetCellTypeSafe(cell) != CellType::FLOOR) return {};
    return *tiles;
}

void DungeonData::TriggerFloorAnimationsInCell(IntVector2 cell) {
    for (TilemapAnimatorTileManager* tile : AnimatedTilesOf(*this, cell)) tile->TriggerAnimationSequence();
}

void DungeonData::UntriggerFloorAnimationsInCell(IntVector2 cell) {
    for (TilemapAnimatorTileManager* tile : AnimatedTilesOf(*this, cell)) tile->UntriggerAnimationSequence();
}
