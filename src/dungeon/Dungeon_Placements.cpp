/*
 * Puts things into a floor whose rooms exist: single objects such as the trapdoor, enemies hidden
 * in walls, replacements for enemies already there, and the reaper that comes for cursed players.
 * Objects and mimics are placed alike: all fitting cells are gathered first, then one is drawn,
 * and the cells it takes are changed in the floor's data. Replacements go by tiers, each with
 * limits per floor and per run, and pass the items of removed enemies on. Where nothing fits,
 * nothing is placed and no error is raised.
 */
#include "actors/AIActor.h"
#include "actors/HealthHaver.h"
#include "core/GameObjectExtensions.h"
#include "core/OrvikMathCollege.h"
#include "core/OrvikUtility.h"
#include "core/Vector3Extensions.h"
#include "dungeon/Dungeon.h"
#include "dungeon/DungeonPlaceableBehaviour.h"
#include "dungeon/HiddenItems.h"
#include "dungeon/HollwinEnemyReplacementTier.h"
#include "dungeon/cells/CellArea.h"
#include "dungeon/cells/GlobalDungeonData.h"
#include "dungeon/flow/MetaInjectionData.h"
#include "dungeon/prototypes/PrototypeDungeonRoom.h"
#include "dungeon/rooms/RoomHandler.h"
#include "engine/scene/Scene.h"
#include "items/IPlayerInteractable.h"
#include "items/loot/RewardManager.h"
#include "physics/PhysicsEngine.h"
#include "physics/PixelCollider.h"
#include "physics/SpeculativeRigidbody.h"
#include "player/PlayerController.h"
#include "player/PlayerStats.h"
#include "run/EnemyDatabase.h"
#include "run/GameManager.h"
#include "run/OrvikResources.h"
#include "run/PrefabDatabase.h"
#include "run/RunData.h"
#include "world/InteractableLock.h"
#include "world/VivOdiRoomPlaceable.h"

using Category = PrototypeDungeonRoomRoomCategory;
using LevelOverrideState = GameManagerLevelOverrideState;

static GameManager& Game() { return *GameManager::Instance(); }

// --- Objects that may stand anywhere on the floor ---

void Dungeon::PlaceFloorObjectInternal(DungeonPlaceableBehaviour* placeable, IntVector2 dimensions, Vector2 offset) {
    // Gathers the lower left cells of all places where the whole object fits. One draw among all
    // of them makes a room with much free floor likelier than a cramped one.
    std::vector<IntVector2> candidates;
    for (const RoomHandler* room : data->rooms) {
        const CellArea& area = *room->area;
        if (area.IsProceduralRoom || area.PrototypeRoomCategory != Category::NORMAL || room->OptionalDoorTopDecorable ||
            (area.prototypeRoom() && area.prototypeRoom()->UseCustomMusic))
            continue;
        for (int x = 0; x < area.dimensions.x; ++x)
            for (int y = 0; y < area.dimensions.y; ++y)
                if (IntVector2 cell = area.basePosition + IntVector2(x, y);
                    ClearForFloorObject(dimensions.x, dimensions.y, cell.x, cell.y))
                    candidates.push_back(cell);
    }
    if (candidates.empty()) return;
    IntVector2 cell = candidates[OrvikRandom::GenerationRandomRange(0, static_cast<int>(candidates.size()))];
    RoomHandler* room = data->GetAbsoluteRoomFromPosition(cell);
    // The object wants its cell counted from the room's corner: cell (23, 31) in a room based at
    // (20, 30) becomes (3, 1).
    if (GameObject* made = placeable->InstantiateObject(room, cell - room->area->basePosition)) {
        made->transform()->SetPosition(made->transform()->Position() + Vector3(offset.x, offset.y, 0));
        // Without this the room wouldn't know the parts that a player can interact with.
        for (IPlayerInteractable* part : GameObjectExtensions::GetInterfacesInChildren<IPlayerInteractable>(made))
            room->RegisterInteractable(part);
    }
    // The marks keep later objects away too, as ClearForFloorObject refuses such cells; so grate
    // and portal can't overlap. Regenerate builds the tiles afterwards, when the marks are already
    // there.
    for (int x = 0; x < dimensions.x; ++x)
        for (int y = 0; y < dimensions.y; ++y)
            if (CellData* covered = (*data)[cell + IntVector2(x, y)])
                covered->cellVisualData.floorTileOverridden = true;
}

bool Dungeon::ClearForFloorObject(int width, int height, int x, int y) const {
    using FloorType = CellVisualDataCellFloorType;
    const CellData* first = data->GetCellSafe(x, y);
    if (!first) return false;
    // Only the visual types 0 and 1 will do, and the whole rectangle must have the type of its
    // first cell, so that no object lies across two kinds of floor.
    int visualType = first->cellVisualData.roomVisualTypeIndex;
    if (visualType != 0 && visualType != 1) return false;
    auto isClear = [&](const CellData* cell) {
        if (!cell || !cell->parentRoom || !cell->IsPassable() || cell->containsTrap || cell->IsTrapZone ||
            cell->PreventRewardSpawn || cell->doesDamage || cell->forceDisallowGoop)
            return false;
        const CellVisualData& visual = cell->cellVisualData;
        return visual.roomVisualTypeIndex == visualType && !visual.isPattern && !visual.IsPhantomCarpet &&
               visual.floorType != FloorType::Water && visual.floorType != FloorType::Carpet &&
               !visual.floorTileOverridden && !visual.preventFloorStamping && !visual.hasStampedPath &&
               !cell->HasPitNeighbor(data) && !cell->parentRoom->IsMaintenanceRoom();
    };
    // Walks the rectangle row by row: with a width of 4, i = 6 is the cell two to the right and
    // one up. A cell outside the map makes the place unfit.
    for (int i = 0; i < width * height; ++i)
        if (!isClear(data->GetCellSafe(x + i % width, y + i / width))) return false;
    return true;
}

void Dungeon::PlaceParadoxPortal() {
    if (Game().CurrentLevelOverrideState() != LevelOverrideState::NONE) return;
    const GameObject* portal = OrvikResources::Load("Global Prefabs/VFX_ParadoxPortal");
    // The offset of two moves the portal by half the four by four cells it is given.
    if (auto* placeable = portal ? portal->GetComponent<DungeonPlaceableBehaviour>() : nullptr)
        PlaceFloorObjectInternal(placeable, {4, 4}, {2, 2});
}

void Dungeon::PlaceRatGrate() {
    if (auto* placeable = RatTrapdoor ? RatTrapdoor->GetComponent<DungeonPlaceableBehaviour>() : nullptr)
        PlaceFloorObjectInternal(placeable, {4, 4}, {});
}

// --- Enemies that look like walls ---

namespace {
// A spot found by MimicSearch, and what must be done to the wall before the mimic can stand there.
struct MimicPlace {
    // Where the mimic is spawned. For one that looks left this is the free cell beside the wall
    // and not one of the opened cells.
    IntVector2 cell;
    std::vector<IntVector2> opened;  // cells of the wall that it takes
};

// What has to be around a cell for a mimic that looks one way.
class MimicSearch {
public:
    explicit MimicSearch(const DungeonData& data) : m_data(data) {}

    std::vector<MimicPlace> Find(const CellArea& area) const {
        std::vector<MimicPlace> places;
        // Starts at -1 and runs up to the dimensions themselves, since the walls around a room lie
        // one cell outside its area.
        for (int x = -1; x <= area.dimensions.x; ++x) {
            for (int y = -1; y <= area.dimensions.y; ++y) {
                IntVector2 at = area.basePosition + IntVector2(x, y);
                if (!m_data.isWall(at)) continue;
                std::optional<MimicPlace> place = Match(at);
                // The look around comes last because it may visit 121 cells, and few walls get
                // that far.
                if (place && !IsNearPitOrDiagonal(at)) places.push_back(*place);
            }
        }
        return places;
    }

private:
    // Tries up, down, right and left, and the first that fits wins. For (10, 20), up needs wall at
    // x 9 to 12 and y 18 to 20 with (10, 21) and (11, 21) free. Up and down open two cells side by
    // side. Right and left open one, and need a column of five wall cells with one more behind it.
    std::optional<MimicPlace> Match(IntVector2 at) const {
        IntVector2 right = at + IntVector2::Right(), left = at + IntVector2::Left();
        if (IsWall(at + IntVector2(-1, -2), 4, 3) && IsFree(at + IntVector2::Up()) && IsFree(at + IntVector2::One()))
            return MimicPlace{at, {at, right}};
        if (IsWall(left, 4, 3) && IsFree(at + IntVector2::Down()) && IsFree(at + IntVector2::DownRight()))
            return MimicPlace{at, {at, right}};
        if (!IsWall(at + IntVector2(0, -2), 1, 5)) return {};
        if (IsWall(left, 1, 1) && IsFree(right) && IsFree(at + IntVector2::DownRight())) return MimicPlace{at, {at}};
        if (IsWall(right, 1, 1) && IsFree(left) && IsFree(at + IntVector2::DownLeft())) return MimicPlace{left, {at}};
        return {};
    }
    bool IsWall(IntVector2 corner, int width, int height) const {
        for (int i = 0; i < width * height; ++i)
            if (!m_data.isWall(corner.x + i % width, corner.y + i / width)) return false;
        return true;
    }
    // Plain empty cells only, so that nothing stands in front of the mimic.
    bool IsFree(IntVector2 cell) const { return m_data.isPlainEmptyCell(cell.x, cell.y); }

    bool IsNearPitOrDiagonal(IntVector2 at) const {
        // Five cells each way, the middle included, make a square of eleven by eleven. Cells
        // outside the map don't count against the place.
        constexpr int kReach = 5;
        for (int x = at.x - kReach; x <= at.x + kReach; ++x)
            for (int y = at.y - kReach; y <= at.y + kReach; ++y)
                if (const CellData* cell = m_data.GetCellSafe(x, y);
                    cell && (cell->type == CellType::PIT || cell->diagonalWallType != DiagonalWallType::NONE))
                    return true;
        return false;
    }

    // Only a reference, so the floor's data has to outlive the search.
    const DungeonData& m_data;
};

// Nobody could get at a mimic behind the bars.
bool HasPrisoner(const RoomHandler& room) {
    const DungeonData& floor = *Game().Dungeon()->data;
    return std::ranges::any_of(FindAll<InteractableLock>(true), [&](const InteractableLock* lock) {
        // A lock belongs to the room its position lies in, whatever object it hangs on.
        return lock->lockMode == InteractableLock::InteractableLockMode::NPC_JAIL &&
               floor.GetAbsoluteRoomFromPosition(ToIntVector2(lock->transform()->Position())) == &room;
    });
}

bool IsDragonsHall(const RoomHandler& room) {
    return std::ranges::any_of(FindAll<VivOdiRoomPlaceable>(true),
                               [&](const VivOdiRoomPlaceable* hall) { return hall->GetAbsoluteParentRoom() == &room; });
}

bool MayHaveWallMimic(const RoomHandler& room) {
    constexpr int kCurseForBosses = 5;
    constexpr float kBossChance = 0.5f;
    if (room.IsShop || room.IsMaintenanceRoom() || IsDragonsHall(room)) return false;
    if (HasPrisoner(room)) return false;
    if (room.area->IsProceduralRoom && !room.area->proceduralCells.empty()) return false;
    // Other rooms pass at once. A boss room needs a total curse of 5 or more and then passes half
    // the time; the chance is drawn only when the curse is high enough.
    return room.area->PrototypeRoomCategory != Category::BOSS ||
           (PlayerStats::GetTotalCurse() >= kCurseForBosses && Random::Value() < kBossChance);
}

bool HasEnemy(const RoomHandler& room, const std::string& guid) {
    return std::ranges::any_of(room.ActiveEnemies(),
                               [&](const Ref<AIActor>& enemy) { return enemy && enemy->EnemyGuid == guid; });
}
}  // namespace

void Dungeon::PlaceWallMimics(RoomHandler* debugRoom) {
    LevelOverrideState state = Game().CurrentLevelOverrideState();
    if (state != LevelOverrideState::NONE && state != LevelOverrideState::THIEVING_RAT) return;
    // How many are wanted depends on the tileset. It is an upper limit: with too few fitting rooms
    // fewer are placed.
    int wanted = MetaInjectionData::GetNumWallMimicsForFloor(tileIndices.tilesetId), placed = 0;
    const RewardManager* rewards = Game().RewardManager();
    if (wanted < 1 || !rewards || debugRoom) return;
    const std::string& guid = rewards->WallMimicChances.EnemyGuid;
    std::vector<RoomHandler*> rooms(data->rooms.begin(), data->rooms.end());
    // The order is shuffled so that the first rooms of the list aren't favoured, and each visit
    // places one mimic at most.
    for (RoomHandler* room : OrvikUtility::Shuffle(rooms)) {
        if (placed >= wanted) break;
        if (!MayHaveWallMimic(*room) || HasEnemy(*room, guid)) continue;
        std::vector<MimicPlace> places = MimicSearch(*data).Find(*room->area);
        AIActor* original = EnemyDatabase::GetOrLoadByGuid(guid);
        if (places.empty() || !original) continue;
        const MimicPlace& place = OrvikUtility::RandomElement(places);
        // The wall is opened before the spawn, so that the mimic finds floor where the wall was.
        for (auto [x, y] : place.opened) room->RuntimeStampCellComplex(x, y, CellType::FLOOR, DiagonalWallType::NONE);
        AIActor::Spawn(original, place.cell, room, true);
        ++placed;
    }
    // Wall cells have become floor, and physics would otherwise keep the old tiles. Once after all
    // rooms is enough.
    if (placed > 0 && PhysicsEngine::HasInstance()) PhysicsEngine::Instance()->ClearAllCachedTiles();
}

// --- Enemies that replace others ---

namespace {
// One rule, applied to the rooms until a limit is reached.
class EnemyReplacer {
public:
    // runCount refers to the tier's entry in the run's counts, so each replacement is recorded
    // there directly. The count for the floor starts at zero with every new replacer.
    EnemyReplacer(const HollwinEnemyReplacementTier& tier, int& runCount) : m_tier(tier), m_runCount(runCount) {}

    // A limit of zero or less means no limit. Whichever of the two is reached first ends the work
    // of the tier.
    bool IsDone() const {
        return (m_tier.MaxPerFloor > 0 && m_floorCount >= m_tier.MaxPerFloor) ||
               (m_tier.MaxPerRun > 0 && m_runCount >= m_tier.MaxPerRun);
    }

    // Each enemy of the room that is a target gets a roll of its own. Either the replacement
    // stands where its enemy stood, or, with RemoveAllOtherEnemies, one replacement in the middle
    // takes the place of all.
    void Apply(const DungeonData& data, RoomHandler& room) {
        if (!room.EverHadEnemies || !room.IsStandardRoom() || m_tier.ExcludeRoomForColumns(&data, &room) ||
            m_tier.ExcludeRoom(&room))
            return;
        RoomHandler::EnemyList enemies = room.GetActiveEnemies(RoomHandler::ActiveEnemyType::All);
        if (m_tier.ExcludeRoomForEnemies(&room, enemies)) return;
        for (AIActor* enemy : enemies) {
            if (!enemy || !IsTarget(*enemy) || Random::Value() >= m_tier.ChanceToReplace) continue;
            // Read before the removal, while the enemy still has a body to ask.
            std::optional<Vector2> place = m_tier.RemoveAllOtherEnemies ? room.area->Center() : PlaceOf(*enemy);
            HiddenItems items;
            if (m_tier.RemoveAllOtherEnemies)
                for (auto other = enemies.rbegin(); other != enemies.rend(); ++other) Remove(room, *other, items);
            else
                Remove(room, enemy, items);
            room.AddSpecificEnemyToRoomProcedurally(OrvikUtility::RandomElement(m_tier.ReplacementGuids), false, place);
            // Counts on the newcomer being the last in the room's list. What the removed enemies
            // carried goes to it, so no hidden item is lost with them.
            if (!room.ActiveEnemies().empty()) items.GiveTo(*room.ActiveEnemies().back());
            ++m_runCount;
            ++m_floorCount;
            // After all enemies were removed the rest of the list is gone too, so the loop must
            // not go on.
            if (IsDone() || m_tier.RemoveAllOtherEnemies) return;
        }
    }

private:
    bool IsTarget(const AIActor& enemy) const {
        // Bosses and enemies with drops of their own are never replaced, not even when their guid
        // is listed.
        if (!enemy.AdditionalSimpleItemDrops.empty() || enemy.healthHaver()->IsBoss()) return false;
        return (enemy.IsSignatureEnemy ? m_tier.TargetAllSignatureEnemies : m_tier.TargetAllNonSignatureEnemies) ||
               std::ranges::find(m_tier.TargetGuids, enemy.EnemyGuid) != m_tier.TargetGuids.end();
    }
    static std::optional<Vector2> PlaceOf(AIActor& enemy) {
        SpeculativeRigidbody* body = enemy.specRigidbody();
        if (!body) return {};
        // The body is set up first, so that its corner can be read even if it hasn't started yet.
        body->Initialize();
        return body->UnitBottomLeft();
    }
    static void Remove(RoomHandler& room, AIActor* enemy, HiddenItems& items) {
        if (!enemy) return;
        // The items must be out before the enemy is destroyed.
        items.TakeFrom(*enemy);
        room.DeregisterEnemy(enemy, true);  // nobody has won here
        enemy->gameObject()->Destroy();
    }

    const HollwinEnemyReplacementTier& m_tier;
    int& m_runCount;
    int m_floorCount = 0;
};
}  // namespace

void Dungeon::HandleHollwinInjection() {
    const std::vector<HollwinEnemyReplacementTier>& tiers = Game().EnemyReplacementTiers;
    // Without run data a fresh one serves for this call alone; the counts are then forgotten
    // afterwards. run has to stay alive as long as counts refers into it.
    Ref<RunData> run = Game().RunData ? Game().RunData : New<RunData>();
    std::vector<int>& counts = run->HollwinInjectionRunCounts;
    // Counts belong to tiers by index, so with another number of tiers they all begin again at
    // zero.
    if (counts.size() != tiers.size()) counts.assign(tiers.size(), 0);
    // A copy, because it is shuffled for each tier while the floor's own order has to stay.
    std::vector<Ref<RoomHandler>> rooms = data->rooms;
    int tileset = static_cast<int>(tileIndices.tilesetId);
    for (size_t i = 0; i < tiers.size(); ++i) {
        const HollwinEnemyReplacementTier& tier = tiers[i];
        // Every bit of the tileset must be in the target. Tileset 4 fits a target of 6, as 4 & ~6
        // is 0, but not a target of 2, which leaves 4.
        if ((tileset & ~static_cast<int>(tier.TargetTileset)) != 0 || tier.ExcludeForPrereqs()) continue;
        EnemyReplacer replacer(tier, counts[i]);
        if (tier.ReplacementGuids.empty() || replacer.IsDone()) continue;
        OrvikUtility::RandomizeList(rooms);
        for (RoomHandler* room : rooms) {
            replacer.Apply(*data, *room);
            if (replacer.IsDone()) break;
        }
    }
    CullEnemiesForNewPlayers();
}

// --- The hunter of cursed players ---

void Dungeon::SpawnCurseReaper() {
    if (!GameManager::HasInstance()) return;
    const PlayerController* player = Game().BestActivePlayer();
    const PrefabDatabase* prefabs = PrefabDatabase::Instance();
    if (!player || !player->CurrentRoom() || !prefabs || !prefabs->SuperReaper) return;
    // Set only once player, room and original are known to be there; a call that gives up earlier
    // leaves it as it was.
    CurseReaperActive = true;
    Vector2 place = player->CurrentRoom()->GetRandomVisibleClearSpot(2, 2).ToVector2();
    if (const auto* body = prefabs->SuperReaper->GetComponent<SpeculativeRigidbody>()) {
        const PixelCollider& shape = *body->PrimaryPixelCollider();
        // The clear spot is meant for the collider and not for the object's origin, so the
        // collider's offset is taken off and the margin centres it in whole cells. A width of 1.5
        // units rounds up to 2, which leaves 0.25 on either side, brought to whole pixels. Without
        // a body the reaper appears right at the spot.
        Vector2 offset = PhysicsEngine::PixelToUnit({shape.ManualOffsetX, shape.ManualOffsetY});
        float width = PhysicsEngine::PixelToUnit(shape.ManualWidth);
        float margin = OrvikMathCollege::QuantizeFloat((std::ceil(width) - width) / 2, PhysicsEngine::PixelToUnit(1));
        place -= offset - Vector2(margin, 0);
    }
    GameObject::Instantiate(prefabs->SuperReaper, Vector3(place.x, place.y, 0));
}
