/*
 * Turns one death into more enemies. The trigger fires at most once, may fail its roll, then
 * builds a list of guids and hands it to one of three placements: a row inside the dying body, a
 * cell of the room on the screen, or random points in a circle. Each enemy that stays goes through
 * HandleSpawn, which passes on the generations left, the loot rule and the animation. The row and
 * the circle gather the bodies as they go and let them part at the end, since they can overlap.
 */
#include "bosses/enemies/SpawnEnemyOnDeath.h"

#include "actors/AIActor.h"
#include "actors/AIAnimator.h"
#include "ai/Footprint.h"
#include "ai/Pathfinder.h"
#include "core/OrvikUtility.h"
#include "core/Vector2Extensions.h"
#include "dungeon/Dungeon.h"
#include "dungeon/cells/DungeonData.h"
#include "dungeon/rooms/RoomHandler.h"
#include "engine/math/Random.h"
#include "engine/scene/Scene.h"
#include "physics/CollisionData.h"
#include "physics/PhysicsEngine.h"
#include "physics/SpeculativeRigidbody.h"
#include "run/EnemyDatabase.h"
#include "run/GameManager.h"

CLASS(SpawnEnemyOnDeath, OnDeathBehavior, chanceToSpawn, spawnVfx, enemySelection, enemyGuidsToSpawn, minSpawnCount,
      maxSpawnCount, spawnPosition, extraPixelWidth, spawnRadius, guaranteedSpawnGenerations, spawnAnim,
      spawnsCanDropLoot, DoNormalReinforcement);

using Bodies = std::vector<SpeculativeRigidbody*>;

// Null for a guid without an enemy, so callers skip that entry and go on with the next.
static AIActor* SpawnByGuid(const std::string& guid, IntVector2 cell, RoomHandler* room, bool correctForWalls) {
    AIActor* original = EnemyDatabase::GetOrLoadByGuid(guid);
    return original ? AIActor::Spawn(original, cell, room, correctForWalls) : nullptr;
}

static void LetPart(const Bodies& bodies) {
    // Registers both directions of each pair, so three bodies make six calls.
    for (SpeculativeRigidbody* body : bodies)
        for (SpeculativeRigidbody* other : bodies)
            if (body != other) body->RegisterGhostCollisionException(other);
}

void SpawnEnemyOnDeath::OnTrigger(Vector2) {
    // The flag is set before the roll, so a failed roll also uses up the only try.
    if (std::exchange(m_hasTriggered, true)) return;
    // Generations left skip the roll. Otherwise a chance of 0.25 with a roll of 0.4 ends it here.
    if (guaranteedSpawnGenerations <= 0 && chanceToSpawn < 1 && Random::Value() > chanceToSpawn) return;
    if (!spawnVfx.empty()) aiAnimator()->PlayVfx(spawnVfx);
    std::vector<std::string> guids = ChooseGuids();
    switch (spawnPosition) {
        case SpawnPosition::InsideCollider: return SpawnInsideCollider(guids);
        case SpawnPosition::ScreenEdge: return SpawnAtScreenEdge(guids);
        case SpawnPosition::InsideRadius: return SpawnInsideRadius(guids);
    }
    Log::Error("Unknown spawn type: {0}", ToText(spawnPosition));
}

std::vector<std::string> SpawnEnemyOnDeath::ChooseGuids() const {
    // An empty list goes back as it is, since there would be nothing to draw from.
    if (enemySelection == EnemySelection::All || enemyGuidsToSpawn.empty()) return enemyGuidsToSpawn;
    // The drawn count becomes the size, so it must not be negative. Each slot is drawn on its own,
    // and one guid can come up more than once.
    std::vector<std::string> guids(Random::Range(minSpawnCount, maxSpawnCount));
    for (std::string& guid : guids) guid = OrvikUtility::RandomElement(enemyGuidsToSpawn);
    return guids;
}

// --- Inside the body ---

void SpawnEnemyOnDeath::SpawnInsideCollider(const std::vector<std::string>& guids) {
    constexpr float kLeft = 180, kRight = 0;
    const DungeonData& floor = *GameManager::Instance()->Dungeon()->data;
    IntVector2 cell = ToIntVector2(specRigidbody()->UnitCenter());
    if (aiActor()->IsFalling() || floor.isPit(cell.x, cell.y)) return;
    RoomHandler* room = floor.GetAbsoluteRoomFromPosition(cell);
    // The dying body goes in first, so that the casts ignore it and the spawns part from it too.
    Bodies bodies{specRigidbody()};
    const int count = static_cast<int>(guids.size());
    for (int i = 0; i < count; ++i) {
        AIActor* enemy = SpawnByGuid(guids[i], cell, room, false);
        if (!enemy) continue;
        if (aiActor()->IsBlackPhantom()) enemy->ForceBlackPhantom = true;
        enemy->specRigidbody()->Initialize();
        // Three guids get the shares 0, 0.5 and 1. A single one starts at 0, which avoids a
        // division by zero, and heads for the middle with 0.5. Shares go by index, so a guid
        // without an enemy leaves its place empty.
        float share = count == 1 ? 0 : static_cast<float>(i) / static_cast<float>(count - 1);
        PlaceInRow(*enemy, share, count == 1 ? 0.5f : share, bodies);
        if (i == 0)
            enemy->aiAnimator()->SetFacingDirection(kLeft);
        else if (i == count - 1)
            enemy->aiAnimator()->SetFacingDirection(kRight);
        HandleSpawn(*enemy);
        bodies.push_back(enemy->specRigidbody());
    }
    LetPart(bodies);
}

// Sets the enemy inside the dying body, where it has room, then casts it sideways to its final
// place, so that an obstacle on the way cuts the move short.
void SpawnEnemyOnDeath::PlaceInRow(AIActor& enemy, float share, float middleShare, const Bodies& others) {
    SpeculativeRigidbody* body = enemy.specRigidbody();
    Vector2 corner = specRigidbody()->UnitBottomLeft();
    // The transform need not lie at the corner of the body; taking this off lines up the two
    // corners.
    Vector2 offset = body->UnitBottomLeft() - Vector2(enemy.transform()->Position());
    // An enemy wider than the dying body gets 0 and starts at the left corner whatever its share.
    float room = std::max(0.0f, specRigidbody()->UnitWidth() - body->UnitWidth());
    Vector2 start = corner - offset + Vector2(room * share, 0);
    enemy.transform()->SetPosition(start);
    body->Reinitialize();

    float extra = PhysicsEngine::PixelToUnit(extraPixelWidth);
    // The row grows by the extra on both sides. With a room of 2 and an extra of 0.5, the starts
    // 0, 1 and 2 become -0.5, 1 and 2.5; a single enemy goes from 0 to 1.
    Vector2 target = corner - offset + Vector2((room + 2 * extra) * middleShare - extra, 0);
    IntVector2 pixels = PhysicsEngine::UnitToPixel(target - start);
    std::unique_ptr<CollisionData> hit;
    // Those placed before are ignored, as they still overlap. After a hit only the pixels up to
    // the contact remain.
    if (PhysicsEngine::Instance()->RigidbodyCastWithIgnores(body, pixels, hit, true, true, {}, false, others))
        pixels = hit->NewPixelsToMove;
    CollisionData::Pool.Free(hit);
    enemy.transform()->SetPosition(start + PhysicsEngine::PixelToUnit(pixels));
    body->Reinitialize();
}

// --- Around it ---

void SpawnEnemyOnDeath::SpawnInsideRadius(const std::vector<std::string>& guids) {
    GameManager* game = GameManager::Instance();
    bool isRobotsPast = game->CurrentLevelOverrideState() == GameManager::LevelOverrideState::CHARACTER_PAST &&
                        Scenes::Active()->Name() == "fs_robot";
    Vector2 center = specRigidbody()->GetUnitCenter(ColliderType::HitBox);
    Bodies bodies{specRigidbody()};
    for (const std::string& guid : guids) {
        Vector2 target = center + Random::InsideUnitCircle() * spawnRadius;
        if (isRobotsPast) {
            IntVector2 corner = game->Dungeon()->data->Entrance->area->basePosition;
            // With a base position of (10, 20) the target stays between (17, 27) and (48, 56).
            target = Clamp(target, (corner + IntVector2(7, 7)).ToVector2(), (corner + IntVector2(38, 36)).ToVector2());
        }
        AIActor* enemy = SpawnByGuid(guid, ToIntVector2(center), aiActor()->parentRoom, true);
        if (!enemy) continue;
        SpeculativeRigidbody* body = enemy->specRigidbody();
        body->Initialize();
        // The enemy appears at the centre, and the way to its target is left to the physics as
        // pixels to move, instead of a new position as in the other placements.
        body->ImpartedPixelsToMove = PhysicsEngine::UnitToPixel(target - body->GetUnitCenter(ColliderType::HitBox));
        HandleSpawn(*enemy);
        bodies.push_back(body);
    }
    LetPart(bodies);
}

// --- Where the screen ends ---

void SpawnEnemyOnDeath::SpawnAtScreenEdge(const std::vector<std::string>& guids) {
    for (const std::string& guid : guids) {
        AIActor* enemy = SpawnByGuid(guid, ToIntVector2(specRigidbody()->UnitCenter()), aiActor()->parentRoom, false);
        if (!enemy) continue;
        // The search needs the clearance and the passable tiles of the enemy, so it is spawned
        // first and destroyed again if no cell fits.
        std::optional<IntVector2> cell = FindCellAtScreenEdge(*enemy);
        if (!cell) {
            Log::Warning("Screen Edge Spawn FAILED!");  // as where the player has left the room
            enemy->gameObject()->Destroy();
            continue;
        }
        SpeculativeRigidbody* body = enemy->specRigidbody();
        body->Initialize();
        Vector2 offset = body->UnitCenter() - Vector2(enemy->transform()->Position());
        // Brings the centre of the body, not the transform, to the point for the cell.
        enemy->transform()->SetPosition(Pathfinder::GetClearanceOffset(*cell, enemy->Clearance()) - offset);
        body->Reinitialize();
        HandleSpawn(*enemy);
    }
}

std::optional<IntVector2> SpawnEnemyOnDeath::FindCellAtScreenEdge(const AIActor& enemy) const {
    constexpr float kBestCells = 0.25f;
    const DungeonData& floor = *GameManager::Instance()->Dungeon()->data;
    IntVector2 size = enemy.Clearance();
    Footprint::ScreenCells screen = Footprint::ScreenCells::Of(*aiActor());
    Vector2 min = screen.min.ToVector2(), max = (screen.max + IntVector2::One()).ToVector2();
    auto isExit = [&](int x, int y) {
        const CellData* cell = floor.GetCellSafe(x, y);
        return cell && cell->isExitCell;
    };
    // The whole footprint must be on the screen, clear of top walls and of exit cells.
    auto isGood = [&](IntVector2 cell) {
        return screen.Contain(cell, size) && !Footprint::HasTopWall(cell, size) &&
               !Footprint::IsAny(cell, size, isExit);
    };
    auto distanceToEdge = [&](IntVector2 cell) {
        Vector2 corner = cell.ToVector2(), end = max - corner + size.ToVector2();
        return std::min({corner.x - min.x, corner.y - min.y, end.x, end.y});
    };
    return aiActor()->parentRoom->GetRandomWeightedAvailableCell(size, enemy.PathableTiles, false, isGood,
                                                                 distanceToEdge, kBestCells);
}

void SpawnEnemyOnDeath::HandleSpawn(AIActor& enemy) const {
    constexpr float kReinforcementDelay = 0.1f;
    if (!spawnAnim.empty()) enemy.aiAnimator()->PlayUntilFinished(spawnAnim);
    // Replaces the child's own number. From 2, the children get 1 and spawn without a roll; theirs
    // get 0 and must roll.
    if (auto* next = enemy.GetComponent<SpawnEnemyOnDeath>())
        next->guaranteedSpawnGenerations = std::max(0.0f, guaranteedSpawnGenerations - 1);
    if (!spawnsCanDropLoot) enemy.CanDropCurrency = enemy.CanDropItems = false;
    if (DoNormalReinforcement) enemy.HandleReinforcementFallIntoRoom(kReinforcementDelay);
}
