/*
 * Furnishes a floor whose rooms and cells already exist, in three separate jobs. Teleporters are
 * spread over hubs, dead ends and loops, with each choice taking account of those made before.
 * Decals and patterns are set as flags on the cells, first by the style of each material and then
 * by growing outwards. Puzzle items are handed to enemies, who drop them later. Much of this is
 * drawn at random, so changing the order of the steps or the number of draws changes the floor
 * that comes out.
 */
#include "actors/AIActor.h"
#include "actors/HealthHaver.h"
#include "core/OrvikUtility.h"
#include "core/shown/FloorMap.h"
#include "dungeon/Dungeon.h"
#include "dungeon/HiddenItems.h"
#include "dungeon/cells/CellArea.h"
#include "dungeon/rooms/RoomHandler.h"
#include "dungeon/tiles/DungeonMaterial.h"
#include "engine/math/Mathf.h"
#include "engine/math/Noise.h"
#include "items/active/RobotArmBalloonsItem.h"
#include "run/GameManager.h"
#include "run/StaticReferenceManager.h"

using DecoStyle = TilemapDecoSettingsDecoStyle;

// --- Teleporters ---

namespace {
class TeleporterPlanner {
public:
    explicit TeleporterPlanner(const DungeonData& data) : m_data(data) {}

    // Loops come last, when the holders among hubs and dead ends are known, because their rooms
    // are picked by the distance to these.
    void Plan() {
        constexpr size_t kHubConnections = 3;
        for (RoomHandler* room : m_data.rooms) {
            if (FloorMap::HasInstance() && FloorMap::Instance()->HasTeleporterIcon(room)) m_holders.push_back(room);
            // Four connections or more are enough here; CanHold is not asked, so a hub can get a
            // teleporter next to another holder.
            if (!Holds(room) && room->connectedRooms.size() > kHubConnections) Add(room);
            if (room->IsLoopMember)
                m_loops[room->LoopGuid].push_back(room);
            else if (!Holds(room) && room->connectedRooms.size() == 1)
                AddAtDeadEnd(room);
        }
        for (auto [guid, loop] : m_loops) {
            // About one for every four rooms, but at least one. Halves go to the even number in
            // the usual rounding mode: 6 rooms give 1.5 and so 2, 10 rooms give 2.5 and also 2.
            int count = std::max(1, static_cast<int>(std::nearbyint(loop.size() * 0.25f)));
            // Each room added counts as a holder in the next search, which keeps the teleporters
            // of a loop apart. When no room can hold one, nothing is added.
            for (int i = 0; i < count; ++i)
                if (RoomHandler* best = FindFarthest(loop)) Add(best);
        }
    }

private:
    bool Holds(const RoomHandler* room) const { return std::ranges::find(m_holders, room) != m_holders.end(); }

    // Both steps belong together: a teleporter missing from m_holders would be ignored by all
    // later choices.
    void Add(RoomHandler* room) {
        room->AddProceduralTeleporterToRoom();
        m_holders.push_back(room);
    }

    void AddAtDeadEnd(RoomHandler* room) {
        // The caller has made sure that there is exactly one connection. If the neighbor already
        // holds a teleporter, both tests fail and the dead end gets none.
        RoomHandler* neighbor = room->connectedRooms.front();
        if (CanHold(room))
            Add(room);
        else if (CanHold(neighbor))
            Add(neighbor);
    }

    bool CanHold(const RoomHandler* room) const {
        using enum PrototypeDungeonRoomRoomCategory;
        const CellArea& area = *room->area;
        PrototypeDungeonRoomRoomCategory category = area.PrototypeRoomCategory;
        if (area.IsProceduralRoom || !room->EverHadEnemies || category == BOSS || category == REWARD ||
            category == SECRET || category == EXIT)
            return false;
        if (category == NORMAL &&
            area.PrototypeRoomNormalSubcategory == PrototypeDungeonRoomRoomNormalSubCategory::TRAP)
            return false;
        // Besides the room itself, no room directly connected to it may hold one.
        return !Holds(room) &&
               std::ranges::none_of(room->connectedRooms, [this](const RoomHandler* other) { return Holds(other); });
    }

    RoomHandler* FindFarthest(const std::vector<RoomHandler*>& loop) const {
        constexpr int kFar = 1000000, kJunctionBonus = 10;
        constexpr size_t kJunctionConnections = 3;
        RoomHandler* best = nullptr;
        int bestScore = 0;
        for (RoomHandler* room : loop) {
            if (!CanHold(room)) continue;
            // The score is the distance to the nearest holder, and the highest score wins. A
            // junction 42 away scores 52 and beats a plain room at 50. Without any holder, plain
            // rooms all score kFar and junctions 10 more.
            int score = kFar;
            for (const RoomHandler* holder : m_holders)
                score = std::min(score, IntVector2::ManhattanDistance(room->Epicenter, holder->Epicenter));
            if (room->connectedRooms.size() >= kJunctionConnections) score += kJunctionBonus;
            // The first candidate is taken whatever its score; after that a tie keeps the earlier
            // room.
            if (best && score <= bestScore) continue;
            best = room;
            bestScore = score;
        }
        return best;
    }

    const DungeonData& m_data;
    std::vector<RoomHandler*> m_holders;
    Dictionary<std::string, std::vector<RoomHandler*>> m_loops;
};
}  // namespace

void DungeonData::AddProceduralTeleporters() { TeleporterPlanner(*this).Plan(); }

// --- Decals and patterns on the floor ---

namespace {
// How far each place of the grid is from the nearest of some that were drawn.
class Patches {
public:
    Patches(int width, int height, float frequency) : m_height(height), m_distances(width * height, kFar) {
        // Each place is a start with the chance given by frequency. One draw is made per place,
        // whatever the frequency is.
        for (int& distance : m_distances)
            if (frequency > Random::Value()) distance = 0;
        // The first sweep carries distances from the left and from below, the second from the
        // right and from above. Together they give the number of straight steps to the nearest
        // start: from (0, 0) to (2, 1) it is 3. At an edge the step is 0, so a place is compared
        // with itself, which changes nothing.
        for (int x = 0; x < width; ++x)
            for (int y = 0; y < height; ++y) Relax({x, y}, x > 0 ? -1 : 0, y > 0 ? -1 : 0);
        for (int x = width - 1; x >= 0; --x)
            for (int y = height - 1; y >= 0; --y) Relax({x, y}, x < width - 1 ? 1 : 0, y < height - 1 ? 1 : 0);
    }
    int& At(IntVector2 cell) { return m_distances[cell.x * m_height + cell.y]; }

private:
    static constexpr int kFar = 1000000;

    void Relax(IntVector2 cell, int dx, int dy) {
        int nearest = std::min(At(cell + IntVector2(dx, 0)), At(cell + IntVector2(0, dy)));
        // The old value is the upper limit, so without any start all places stay at kFar.
        At(cell) = std::min(At(cell), nearest + 1);
    }

    int m_height;
    std::vector<int> m_distances;
};

// One of the two layers, as the material of a cell wants it.
struct DecoLayer {
    DecoStyle style;
    int size, spacing;
    bool isPattern;

    void Apply(CellData& cell, const DungeonData& data, Patches& patches) const {
        // The styles only add to the flag, so what was set before stays; NONE alone clears it.
        bool& flag = isPattern ? cell.cellVisualData.isPattern : cell.cellVisualData.isDecal;
        switch (style) {
            // Looks at flags that this same walk may just have set, so the order of the cells
            // shapes the growth.
            case DecoStyle::GROW_FROM_WALLS: flag |= GrowsFromWalls(cell, data); break;
            case DecoStyle::PERLIN_NOISE:
                // A larger size raises the limit and covers more: size 3 gives -0.05, size 10
                // gives 0.65. A larger spacing stretches the spots.
                flag |= Noise::Simplex(cell.position.x / (spacing + 4.0f), cell.position.y / (spacing + 4.0f)) <
                        size / 10.0f - 0.35f;
                break;
            // With size 2 and spacing 3, rows 0, 1, 5 and 6 are marked, and so on. The sum of both
            // must not be 0, as it is a divisor.
            case DecoStyle::HORIZONTAL_STRIPES: flag |= cell.position.y % (spacing + size) < size; break;
            case DecoStyle::VERTICAL_STRIPES: flag |= cell.position.x % (spacing + size) < size; break;
            case DecoStyle::AROUND_LIGHTS: flag |= IsNearLight(cell.cellVisualData.distanceToNearestLight); break;
            case DecoStyle::PATCHES: {
                int distance = patches.At(cell.position);
                // Places exactly at the limit are taken half of the time, which frays the edge of
                // a patch.
                flag |= distance < size || (distance == size && Random::Value() > 0.5f);
                break;
            }
            case DecoStyle::NONE: flag = false; break;
            case DecoStyle::WATER_CHANNELS: break;
        }
    }

private:
    bool GrowsFromWalls(const CellData& cell, const DungeonData& data) const {
        bool hasNeighbor = isPattern ? cell.HasPatternNeighbor(&data) : cell.HasMossyNeighbor(&data);
        // The chance is size in tenths: size 3 needs a draw above 0.7. The lower face of a wall is
        // marked without a draw, and so gives the growth its start.
        bool grows = hasNeighbor && Random::Value() > (10 - size) / 10.0f;
        return grows || data.isFaceWallLower(cell.position.x, cell.position.y);
    }
    // Decals thin out with the distance.
    bool IsNearLight(int distance) const {
        // With size 4 a decal has a chance of three in four at distance 1 and none at distance 4.
        // A pattern fills the whole range.
        return size >= distance && (isPattern || Random::Value() > static_cast<float>(distance) / size);
    }
};
}  // namespace

// What hurts, and ice, look the same everywhere.
static bool IsPlainGround(const CellData& cell) {
    return !cell.doesDamage && cell.cellVisualData.floorType != CellVisualDataCellFloorType::Ice;
}

void DungeonData::GenerateInterestingVisuals(const TilemapDecoSettings& dungeonDecoSettings) {
    const auto& materials = GameManager::Instance()->Dungeon()->roomMaterialDefinitions;
    // Made once for the whole floor, so all cells and both layers that use PATCHES share the same
    // starts.
    Patches patches(Width(), Height(), dungeonDecoSettings.decoPatchFrequency);
    ForEachCell([&](CellData& cell) {
        int visualType = cell.cellVisualData.roomVisualTypeIndex;
        if (!IsPlainGround(cell) || visualType < 0 || visualType >= std::ssize(materials) || !materials[visualType])
            return;
        // Of the walls, only the lower face is decorated here.
        if (cell.type == CellType::WALL && !isFaceWallLower(cell.position.x, cell.position.y)) return;
        const DungeonMaterial& m = *materials[visualType];
        if (m.usesDecalLayer)
            DecoLayer{m.decalLayerStyle, m.decalSize, m.decalSpacing, false}.Apply(cell, *this, patches);
        if (m.usesPatternLayer)
            DecoLayer{m.patternLayerStyle, m.patternSize, m.patternSpacing, true}.Apply(cell, *this, patches);
    });

    // The flag and the test for neighbors must belong to the same layer. Neither the type nor the
    // material is asked, so the growth can reach cells that the walk above left out.
    auto expand = [this](int times, bool CellVisualData::* flag,
                         bool (CellData::*hasNeighbor)(const DungeonData*) const) {
        for (; times > 0; --times) {
            // Collected first and set afterwards, so that a round grows by one cell. Set at once,
            // a flag could run across the floor in a single round.
            std::vector<CellData*> added;
            ForEachCell([&](CellData& cell) {
                if (!(cell.cellVisualData.*flag) && IsPlainGround(cell) && (cell.*hasNeighbor)(this))
                    added.push_back(&cell);
            });
            for (CellData* cell : added) cell->cellVisualData.*flag = true;
        }
    };
    expand(dungeonDecoSettings.patternExpansion, &CellVisualData::isPattern, &CellData::HasPatternNeighbor);
    expand(dungeonDecoSettings.decalExpansion, &CellVisualData::isDecal, &CellData::HasMossyNeighbor);
}

// --- Puzzles ---

// The one who is drawn, or the next one who can bear something: so the draws of a floor stay the same.
static AIActor* DrawBearer(const std::vector<AIActor*>& enemies) {
    // The list must not be empty. If the third of five is drawn, the order is 3, 4, 5, 1, 2; if
    // none of them can bear anything, the drawn one is returned after all.
    AIActor* drawn = OrvikUtility::RandomElement(enemies);
    const auto from = std::ranges::find(enemies, drawn);
    for (const auto& rest : {std::span(from, enemies.end()), std::span(enemies.begin(), from)})
        for (AIActor* enemy : rest)
            if (HiddenItems::CanBear(enemy)) return enemy;
    return drawn;
}

void DungeonData::DistributeComplexSecretPuzzleItems(const std::vector<Ref<PickupObject>>& requiredObjects,
                                                     RoomHandler* puzzleRoom, bool preferSignatureEnemies,
                                                     float preferBossesChance) {
    // Drawn once for all items, so bosses come first either for the whole set or not at all.
    float draw = Random::Value();
    std::vector<AIActor*> bosses, signatures, others;
    for (AIActor* enemy : StaticReferenceManager::AllEnemies) {
        if (!enemy || !enemy->IsNormalEnemy || enemy->IsHarmlessEnemy || enemy->IsInReinforcementLayer) continue;
        const HealthHaver* health = enemy->healthHaver();
        // Enemies in the puzzle room itself are left out; without a puzzle room this test excludes
        // nobody.
        if (!health || (puzzleRoom && enemy->GetAbsoluteParentRoom() == puzzleRoom)) continue;
        (health->IsBoss() ? bosses : others).push_back(enemy);
        // A signature enemy is in others as well, so it can still be chosen there and has to be
        // erased from both lists.
        if (!health->IsBoss() && preferSignatureEnemies && enemy->IsSignatureEnemy) signatures.push_back(enemy);
    }
    // Kept from item to item: once the lists to draw from are empty, the last bearer gets all the
    // remaining items.
    AIActor* target = nullptr;
    for (PickupObject* item : requiredObjects) {
        if (preferBossesChance > draw && !bosses.empty())
            target = DrawBearer(bosses);
        else if (!signatures.empty())
            target = DrawBearer(signatures);
        else if (!others.empty())
            target = DrawBearer(others);
        // Can only happen at the first item, when there was nobody to draw. No item is handed out
        // then.
        if (!target) {
            Log::Warning("Failed to attach an item to any enemy!");
            return;
        }
        target->AdditionalSimpleItemDrops.push_back(item);
        if (auto* balloon = As<RobotArmBalloonsItem>(item)) balloon->AttachBalloonToGameActor(target);
        // A bearer leaves every list, so the next item goes to someone else as long as there is
        // one.
        for (auto* list : {&bosses, &signatures, &others}) std::erase(*list, target);
    }
}
