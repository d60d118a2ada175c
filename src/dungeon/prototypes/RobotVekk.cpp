/*
 * Builds a room at run time in three steps: features are chosen for one or two zones and for the
 * space inside them, each feature then develops its zone, and enemies go where there is still
 * space. Choosing a feature looks only at the idea and the zone's size, so the room stays
 * untouched until the features develop. The steps share the sequence of Random draws, so adding,
 * dropping or reordering a draw changes what comes after it.
 */
#include "dungeon/prototypes/RobotVekk.h"

#include "core/OrvikUtility.h"
#include "dungeon/Dungeon.h"
#include "dungeon/SharedDungeonSettings.h"
#include "dungeon/flow/LoopFlowBuilder.h"
#include "dungeon/prototypes/DungeonPlaceable.h"
#include "dungeon/prototypes/PrototypeDungeonRoom.h"
#include "dungeon/prototypes/RobotRoomFeature.h"
#include "dungeon/prototypes/RobotVekkIdea.h"
#include "engine/math/Random.h"
#include "run/RunFloor.h"

namespace {
using Feature = std::unique_ptr<RobotRoomFeature>;
using FeatureType = RobotVekkRobotFeatureType;

// --- Features ---

Feature SelectFeatureForZone(const RobotVekkIdea& idea, IntVector2 basePosition, IntVector2 dimensions, bool isInternal,
                             int numFeatures) {
    using enum RobotVekkRobotFeatureType;
    std::vector<Feature> features;
    // The order matters as much as the contents: the draw below is an index into those that accept
    // the zone, so moving a type changes which feature a given state of Random picks.
    for (FeatureType type :
         {FLAT_EXPANSE, COLUMN_SAWBLADE, TRAP_PLUS, TRAP_SQUARE, PIT_INNER, TABLES_EDGE, ROLLING_LOG_VERTICAL,
          ROLLING_LOG_HORIZONTAL, MINES_SQUARE_CART, MINES_CAVE_IN, MINES_DOUBLE_CART}) {
        Feature feature = RobotRoomFeature::GetFeatureFromType(type);
        if (feature->AcceptableInIdea(idea, dimensions, isInternal, numFeatures))
            features.push_back(std::move(feature));
    }
    Feature chosen = std::move(features[Random::Range(0, static_cast<int>(features.size()))]);
    // The zone is set only on the chosen one; AcceptableInIdea is asked before that and has to go
    // by the size it is given.
    chosen->LocalBasePosition = basePosition;
    chosen->LocalDimensions = dimensions;
    return chosen;
}

// One for each half of the room, or one for all of it, and others inside them.
std::vector<Feature> RequestRidiculousNumberOfFeatures(const RobotVekkIdea& idea, IntVector2 size) {
    constexpr int kSmallRoom = 50;  // cells
    // A room under 50 cells, such as 7 by 7, takes one feature without drawing from Random at all.
    int numFeatures = size.x * size.y < kSmallRoom || Random::Value() < 0.5f ? 1 : 2;
    std::vector<Feature> features;
    if (numFeatures == 1) {
        features.push_back(SelectFeatureForZone(idea, {}, size, false, numFeatures));
    } else {
        // The longer side is cut, and a square is cut by height. The second zone takes the odd
        // cell: 15 by 10 gives 7 by 10 at (0, 0) and 8 by 10 at (7, 0).
        IntVector2 half = size.y < size.x ? size.WithX(size.x / 2) : size.WithY(size.y / 2);
        IntVector2 secondBase = size.y < size.x ? half.WithY(0) : half.WithX(0);
        features.push_back(SelectFeatureForZone(idea, {}, half, false, numFeatures));
        features.push_back(SelectFeatureForZone(idea, secondBase, size - secondBase, false, numFeatures));
    }
    // The bound stays at the outer features while the vector grows, so a feature put inside
    // another is not asked to hold a third. An inset of 2 turns a 10 by 8 zone into 6 by 4.
    for (int i = 0; i < numFeatures; ++i) {
        if (!features[i]->CanContainOtherFeature()) continue;
        IntVector2 inset = IntVector2::One() * features[i]->RequiredInsetForOtherFeature();
        features.push_back(SelectFeatureForZone(idea, features[i]->LocalBasePosition + inset,
                                                features[i]->LocalDimensions - inset * 2, true, numFeatures));
    }
    return features;
}

// --- Enemies ---

bool PlacePlaceable(DungeonPlaceable* item, PrototypeDungeonRoom* room, IntVector2 position) {
    return item &&
           !room->CheckRegionOccupiedExcludeWallsAndPits(position.x, position.y, item->width, item->height, false) &&
           RobotRoomFeature::PlaceObject(item, room, position);
}

// Around a grid of four by four cells.
std::vector<IntVector2> FindCellsForEnemies(IntVector2 size) {
    // In a room of 20 by 15 the step is (4, 3) and the spread (2, 2), so the first grid point (4,
    // 3) yields cells from (2, 1) to (6, 5). There are three tries for each of the 16 points, 48
    // cells in all, and the same cell may come up twice.
    IntVector2 step = size / 5, spread = (step + IntVector2::One()) / 2;
    std::vector<IntVector2> cells;
    for (int x = 1; x <= 4; ++x)
        for (int y = 1; y <= 4; ++y)
            for (int i = 0; i < 3; ++i) {
                int dx = Random::Range(-spread.x, spread.x + 1);
                int dy = Random::Range(-spread.y, spread.y + 1);
                cells.push_back({step.x * x + dx, step.y * y + dy});
            }
    return OrvikUtility::GenerationShuffle(cells);
}

void PlaceEnemiesInRoom(PrototypeDungeonRoom* room, const RobotVekkIdea& idea) {
    constexpr int kCellsForEach = 45, kMost = 6, kMostOnFirstFloor = 3;
    if (idea.ValidEasyEnemyPlaceables.empty()) return;
    IntVector2 size(room->Width(), room->Height());
    // One enemy for each 45 cells begun: 150 cells give 4, and 300 give 7, which is cut to 6.
    int count = std::clamp((size.x * size.y + kCellsForEach - 1) / kCellsForEach, 1, kMost);
    if (RunFloor::Made().IsFirst()) {
        count = std::min(count, kMostOnFirstFloor);
        if (Random::Value() < 0.1f) return;
    }
    bool hasHardEnemy = false;
    // A hard enemy costs two easy ones: 4 becomes 2 and one hard, 6 becomes 3 or 4 and one hard.
    // Without it the count is drawn from 3 up to the old count. The first floor's limit of 3 keeps
    // it out of this branch.
    if (count > 3) {
        hasHardEnemy = !idea.ValidHardEnemyPlaceables.empty() && Random::Value() < 0.5f;
        if (hasHardEnemy) count -= 2;
        if (!hasHardEnemy || count >= 4) count = Random::Range(3, count + 1);
    }

    std::vector<IntVector2> cells = FindCellsForEnemies(size);
    // The enemy is drawn once and takes the first cell where it fits; if none does, it is left
    // out. Used cells stay in the list, as PlacePlaceable turns down occupied ones.
    auto placeOneOf = [&](const std::vector<Ref<DungeonPlaceable>>& enemies) {
        DungeonPlaceable* enemy = enemies[Random::Range(0, static_cast<int>(enemies.size()))];
        for (IntVector2 cell : cells)
            if (PlacePlaceable(enemy, room, cell)) return;
    };
    for (int i = 0; i < count; ++i) placeOneOf(idea.ValidEasyEnemyPlaceables);
    if (hasHardEnemy) placeOneOf(idea.ValidHardEnemyPlaceables);
}
}  // namespace

Ref<PrototypeDungeonRoom> RobotVekk::RuntimeProcessIdea(const RobotVekkIdea& idea, IntVector2 desiredDimensions) {
    auto room = New<PrototypeDungeonRoom>();
    room->m_width = desiredDimensions.x;
    room->m_height = desiredDimensions.y;
    // Outer features come before those inside them, and enemies after both, so that the check for
    // occupied cells sees what the features have placed.
    for (const Feature& feature : RequestRidiculousNumberOfFeatures(idea, desiredDimensions))
        feature->Develop(room, idea);
    PlaceEnemiesInRoom(room, idea);
    room->roomEvents = {{RoomEventTriggerCondition::ON_ENTER_WITH_ENEMIES, RoomEventTriggerAction::SEAL_ROOM},
                        {RoomEventTriggerCondition::ON_ENEMIES_CLEARED, RoomEventTriggerAction::UNSEAL_ROOM}};
    return room;
}

// The result refers into the floor or its shared settings and must not outlive them.
const RobotVekkIdea& RobotVekk::IdeaOf(const Dungeon& floor) {
    if (floor.UsesCustomFloorIdea || !floor.sharedSettingsPrefab) return floor.FloorIdea;
    return floor.sharedSettingsPrefab->DefaultProceduralIdea;
}
