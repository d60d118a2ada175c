/*
 * Runs a room's fights: who takes part, how much of their health is left, and what happens once
 * the last one is gone. Enemies register with the room, and each departure may set off health
 * events, call reinforcements or lead to the clearing. The host decides that a room is won and
 * tells the other side, and both then run the same steps of events, reward and notices. The
 * queries pick enemies from the same list, which may hold null entries. Adding an enemy from
 * outside looks for a free cell first.
 */
#include "actors/AIActor.h"
#include "actors/HealthHaver.h"
#include "actors/TargetOfAllies.h"
#include "combat/shots/Projectile.h"
#include "core/OrvikMathCollege.h"
#include "core/Rules.h"
#include "core/Vector2Extensions.h"
#include "dungeon/Dungeon.h"
#include "dungeon/cells/CellArea.h"
#include "dungeon/prototypes/DungeonPlaceable.h"
#include "dungeon/prototypes/RoomEventDefinition.h"
#include "dungeon/rooms/RoomHandler.h"
#include "engine/math/Random.h"
#include "net/GameNetPortal.h"
#include "net/WorldEvent.h"
#include "physics/PhysicsEngine.h"
#include "physics/PixelCollider.h"
#include "physics/SpeculativeRigidbody.h"
#include "player/PlayerController.h"
#include "run/DungeonFloorMusicController.h"
#include "run/EnemyDatabase.h"
#include "run/GameManager.h"
#include "run/GameStatsManager.h"
#include "run/OrvikResources.h"
#include "run/StaticReferenceManager.h"
#include "run/WhoPlays.h"

using Vector2Extensions::ToAngle;

// Decides who stands between the players and a cleared room; counts and health sums both go
// through it.
static bool CountsForClear(const AIActor* enemy) { return enemy && !enemy->IgnoreForRoomClear; }
static bool IsBoss(const AIActor* enemy) { return enemy && enemy->healthHaver() && enemy->healthHaver()->IsBoss(); }
static bool IsDead(const AIActor* enemy) { return enemy->healthHaver() && enemy->healthHaver()->IsDead(); }

static bool IsNoTopWall(IntVector2 cell) {
    return !GameManager::Instance()->Dungeon()->data->isTopWall(cell.x, cell.y);
}

// --- Who comes and goes ---

void RoomHandler::RegisterEnemy(AIActor* enemy) {
    EverHadEnemies = true;
    // A second registration would count the enemy's health twice.
    if (std::ranges::find(m_activeEnemies, Ref<AIActor>(enemy)) != m_activeEnemies.end()) return;
    m_activeEnemies.push_back(enemy);
    float health = enemy->healthHaver()->GetMaxHealth();
    // Both sums grow, so a new wave doesn't look like damage: with 40 of 100 left, 60 more make it
    // 100 of 160.
    m_totalSpawnedEnemyHP += health;
    m_lastTotalSpawnedEnemyHP += health;
    RegisterAutoAimTarget(enemy);
    OnEnemyRegistered(enemy);
}

void RoomHandler::DeregisterEnemy(AIActor* enemy, bool suppressClearChecks) {
    auto entry = std::ranges::find(m_activeEnemies, Ref<AIActor>(enemy));
    if (entry != m_activeEnemies.end()) {
        // Leaves the list before the checks, which then see just those who remain.
        m_activeEnemies.erase(entry);
        if (suppressClearChecks) {
            ResetEnemyHPPercentage();  // his health isn't one that was lost
        } else if (!enemy->IgnoreForRoomClear) {
            // Comes before the question whether anybody is left, because a health event may call
            // reinforcements that keep the fight going.
            CheckEnemyHPPercentageEvents();
            if (!HasActiveEnemies(ActiveEnemyType::RoomClear)) HandleLastEnemyGone();
        }
    }
    // Done even for somebody who wasn't in the list.
    DeregisterAutoAimTarget(enemy);
}

// The host knows whether more are coming, and when it is over for both.
static const WorldEvent<std::string> s_cleared("RoomCleared", EventPath::FromHost, [](const std::string& netGuid) {
    // A room that isn't found on this side is passed over.
    if (RoomHandler* room = GameManager::GetRoomForNetID(netGuid)) room->CheckHaveEnemy();
});

// A wave of those who count nowhere else would drop into a room that is won already. Friends never count.
static void LetNewcomersCount(const RoomHandler::EnemyList& before, const RoomHandler::EnemyList& now) {
    for (AIActor* enemy : now) {
        const bool isNew = std::ranges::find(before, Ref<AIActor>(enemy)) == before.end();
        const bool isFoe = enemy->IsNormalEnemy && !enemy->IsHarmlessEnemy && enemy->CanTargetPlayers();
        // Somebody who can't be hurt is left out, as waiting for his death could keep the room
        // from being won.
        if (isNew && isFoe && !enemy->healthHaver()->PreventAllDamage) enemy->IgnoreForRoomClear = false;
    }
}

void RoomHandler::HandleLastEnemyGone() {
    // Copied before a wave can arrive, so that LetNewcomersCount can tell who is new.
    const EnemyList before = m_activeEnemies;
    bool areMoreComing = !remainingReinforcementLayers.empty() &&
                         TriggerReinforcementLayersOnEvent(RoomEventTriggerCondition::ON_ENEMIES_CLEARED, false);
    // Each source is asked only if those before it brought nothing, so waves don't pile up on one
    // another.
    areMoreComing =
        areMoreComing || BringTimedWaveNow() || m_numberOfTimedWavesOnDeck > 0 || SpawnSequentialReinforcementWaves();
    if (!HasActiveEnemies(ActiveEnemyType::RoomClear)) LetNewcomersCount(before, m_activeEnemies);
    // PreEnemiesCleared stands on the left so that it gets called even when more are coming.
    if (!PreEnemiesCleared.IsEmpty()) areMoreComing = PreEnemiesCleared() || areMoreComing;
    // A guest stops here and waits for s_cleared. The host goes on if those who came don't count
    // for the clearing.
    if (GameNetPortal::IsViceClient() || (areMoreComing && HasActiveEnemies(ActiveEnemyType::RoomClear))) return;
    if (m_numberOfTimedWavesOnDeck > 0 && GameManager::Instance()->IsAnyPlayerInRoom(this)) return;  // they come now
    s_cleared.Tell(NetGuid);
    CheckHaveEnemy();
}

// Carries out the clearing and, whatever its name suggests, checks no enemies itself. The host
// calls it directly, the other side through s_cleared, so what happens here happens on both.
void RoomHandler::CheckHaveEnemy() {
    ProcessRoomEvents(RoomEventTriggerCondition::ON_ENEMIES_CLEARED);
    if (DungeonFloorMusicController* music = GameManager::Instance()->DungeonMusicController())
        music->NotifyRoomEnemiesCleared(*this);
    SayEnemiesCleared();
    Log::Message("OnEnemiesCleared  111");
    const PlayerController* player = GameManager::Instance()->BestActivePlayer();
    if (player && player->CurrentRoom() == this) GameManager::BroadcastRoomTalkDoerFsmEvent("roomCleared");
    Rules::RoomWon();
}

// Nobody is hurt by the dead, nor by what would burst out of their shots; what flies elsewhere goes on.
static void RemoveShotsOfEnemies(const RoomHandler& room) {
    const DungeonData& data = *GameManager::Instance()->Dungeon()->data;
    const auto projectiles = StaticReferenceManager::AllProjectiles();  // those who die leave the list
    for (const Ref<Projectile>& projectile : projectiles) {
        // Shots of players fly on, as does anything that neither hits players nor belongs to an
        // AIActor.
        if (!projectile || Is<PlayerController>(projectile->Owner())) continue;
        if (!projectile->collidesWithPlayer && !Is<AIActor>(projectile->Owner())) continue;
        // Rounds down, so that a shot at x 7.9 lies in cell 7 and one at -0.5 in cell -1.
        const IntVector2 cell = ToIntVector2(Vector2(projectile->transform()->Position()), VectorConversions::Floor);
        if (data.GetAbsoluteRoomFromPosition(cell) == &room) projectile->DieInAir(false, false, false, false);
    }
}

// The players and the reward come before everybody else.
void RoomHandler::SayEnemiesCleared() {
    RemoveShotsOfEnemies(*this);
    NotifyPlayerRoomCleared();
    HandleRoomClearReward();
    OnEnemiesCleared();
}

void RoomHandler::NotifyPlayerRoomCleared() {
    for (PlayerController* player : PlayersHere()) player->OnRoomCleared();
}

// --- Their health as a whole ---

float RoomHandler::CurrentEnemyHP() const {
    float health = 0;
    for (const AIActor* enemy : m_activeEnemies)
        if (CountsForClear(enemy)) health += enemy->healthHaver()->GetCurrentHealth();
    return health;
}

void RoomHandler::CheckEnemyHPPercentageEvents() {
    using enum RoomEventTriggerCondition;
    static constexpr std::pair<float, RoomEventTriggerCondition> kThresholds[] = {
        {0.75f, ON_ONE_QUARTER_ENEMY_HP_DEPLETED},
        {0.5f, ON_HALF_ENEMY_HP_DEPLETED},
        {0.25f, ON_THREE_QUARTERS_ENEMY_HP_DEPLETED},
        {0.1f, ON_NINETY_PERCENT_ENEMY_HP_DEPLETED}};
    float health = CurrentEnemyHP();
    // Both shares are taken before any event fires, so a wave called in the loop doesn't shift
    // them. If both sums are 0 the division gives NaN, which fails each comparison, and nothing
    // fires.
    float before = m_lastTotalSpawnedEnemyHP / m_totalSpawnedEnemyHP;
    float after = health / m_totalSpawnedEnemyHP;
    for (auto [threshold, condition] : kThresholds) {
        // Fires when a threshold is crossed since the last check. With 200 in total, a fall from
        // 160 to 90 goes from 0.8 to 0.45 and sets off the first two events in turn, but not the
        // third.
        if (!(before > threshold && after <= threshold)) continue;
        ProcessRoomEvents(condition);
        TriggerReinforcementLayersOnEvent(condition, false);
    }
    m_lastTotalSpawnedEnemyHP = health;
}

// Makes the present health the new whole. The share is back at 1, so thresholds that were crossed
// before can fire again.
void RoomHandler::ResetEnemyHPPercentage() { m_totalSpawnedEnemyHP = m_lastTotalSpawnedEnemyHP = CurrentEnemyHP(); }

// --- Questions ---

RoomHandler::EnemyList RoomHandler::GetActiveEnemies(ActiveEnemyType type) const {
    EnemyList enemies;
    GetActiveEnemies(type, enemies);
    return enemies;
}

void RoomHandler::GetActiveEnemies(ActiveEnemyType type, EnemyList& outList) const {
    // Replaces what outList held. Null entries stay in for All and are dropped for RoomClear.
    outList = m_activeEnemies;
    if (type == ActiveEnemyType::RoomClear)
        std::erase_if(outList, [](const AIActor* enemy) { return !CountsForClear(enemy); });
}

int RoomHandler::GetActiveEnemiesCount(ActiveEnemyType type) const {
    if (type == ActiveEnemyType::All) return static_cast<int>(m_activeEnemies.size());
    return static_cast<int>(std::ranges::count_if(m_activeEnemies, CountsForClear));
}

bool RoomHandler::HasActiveEnemies(ActiveEnemyType type) const { return GetActiveEnemiesCount(type) > 0; }

bool RoomHandler::HaveBoss() const { return std::ranges::any_of(m_activeEnemies, IsBoss); }

bool RoomHandler::HasOtherBoss(const AIActor* boss) const {
    // With null for boss this gives the same answer as HaveBoss.
    return std::ranges::any_of(m_activeEnemies, [&](const AIActor* enemy) { return enemy != boss && IsBoss(enemy); });
}

AIActor* RoomHandler::GetToughestEnemy() const {
    constexpr float kSignatureBonus = 1000;
    AIActor* toughest = nullptr;
    float highestScore = 0;
    for (AIActor* enemy : m_activeEnemies) {
        if (!enemy || !enemy->IsNormalEnemy || !enemy->healthHaver() || IsBoss(enemy)) continue;
        // The bonus puts signature enemies first: one with 60 health scores 1060 and beats a plain
        // one with 400.
        float score = enemy->healthHaver()->GetMaxHealth() + (enemy->IsSignatureEnemy ? kSignatureBonus : 0);
        // Starting from 0, somebody without health is never chosen; on a tie the earlier one
        // stays.
        if (score <= highestScore) continue;
        highestScore = score;
        toughest = enemy;
    }
    return toughest;
}

AIActor* RoomHandler::GetRandomActiveEnemy(bool allowHarmless) const {
    EnemyList enemies = m_activeEnemies;
    // Harmless ones and null entries are dropped together. When harmless ones are allowed, the
    // draw is from the unfiltered list, so callers must expect null even with enemies present.
    if (!allowHarmless)
        std::erase_if(enemies, [](const AIActor* enemy) { return !enemy || !IsTargetOfAllies(*enemy); });
    return enemies.empty() ? nullptr : enemies[Random::Range(0, static_cast<int>(enemies.size()))].Get();
}

// The common search behind both public ones. isCandidate gets no null entries, and nearestDistance
// stays at the largest float if nobody fits.
AIActor* RoomHandler::FindNearestEnemy(Vector2 position, float& nearestDistance,
                                       const std::function<bool(const AIActor*)>& isCandidate) const {
    AIActor* nearest = nullptr;
    nearestDistance = std::numeric_limits<float>::max();
    for (AIActor* enemy : m_activeEnemies) {
        if (!enemy || !IsTargetOfAllies(*enemy) || !isCandidate(enemy)) continue;
        float distance = Vector2::Distance(position, enemy->CenterPosition());
        if (distance >= nearestDistance) continue;
        nearestDistance = distance;
        nearest = enemy;
    }
    return nearest;
}

AIActor* RoomHandler::GetNearestEnemy(Vector2 position, float& nearestDistance, bool includeBosses,
                                      bool excludeDying) const {
    return FindNearestEnemy(position, nearestDistance, [&](const AIActor* enemy) {
        // Dying covers both those whose health is gone and those marked as gone.
        return (includeBosses || !IsBoss(enemy)) && !(excludeDying && (IsDead(enemy) || enemy->IsGone));
    });
}

AIActor* RoomHandler::GetNearestEnemyInDirection(Vector2 position, Vector2 direction, float angleTolerance,
                                                 float& nearestDistance, bool includeBosses,
                                                 const AIActor* excludeActor) const {
    return FindNearestEnemy(position, nearestDistance, [&](const AIActor* enemy) {
        if (enemy == excludeActor || (!includeBosses && IsBoss(enemy))) return false;
        float angle = ToAngle(enemy->CenterPosition() - position);
        // The tolerance goes to either side: with direction 90 and tolerance 30, an enemy at 110
        // degrees fits, while one at exactly 120 doesn't.
        return OrvikMathCollege::AbsAngleBetween(ToAngle(direction), angle) < angleTolerance;
    });
}

void RoomHandler::ApplyActionToNearbyEnemies(Vector2 position, float radius,
                                             const std::function<void(AIActor* enemy, float distance)>& action) const {
    // The action may kill them.
    for (AIActor* enemy : EnemyList(m_activeEnemies)) {
        if (!enemy) continue;
        float distance = Vector2::Distance(position, enemy->CenterPosition());
        // A negative radius means no limit.
        if (radius < 0 || distance < radius) action(enemy, distance);
    }
}

// --- Enemies from outside ---

void RoomHandler::AddSpecificEnemyToRoomProcedurally(const std::string& enemyGuid, bool reinforcementSpawn,
                                                     std::optional<Vector2> goalPosition) {
    AIActor* prefab = EnemyDatabase::GetOrLoadByGuid(enemyGuid);
    const SpeculativeRigidbody* body = prefab ? prefab->specRigidbody() : nullptr;
    // The footprint comes from the ground collider of the prefab, before anything is spawned.
    // Without one there is no cell to look for, and the call ends as a failed placement.
    const PixelCollider* collider = body ? body->GetPixelCollider(ColliderType::Ground) : nullptr;
    std::optional<IntVector2> cell;
    if (collider) {
        // Rounds up to whole cells: 1.25 by 0.75 units need 2 by 1.
        IntVector2 footprint = ToIntVector2(PhysicsEngine::PixelToUnit({collider->ManualWidth, collider->ManualHeight}),
                                            VectorConversions::Ceil);
        CellValidator isClear = [footprint](IntVector2 corner) {
            // One index covers the box row by row: with a width of 2, index 3 is the offset (1,
            // 1).
            for (int i = 0; i < footprint.x * footprint.y; ++i)
                if (!IsNoTopWall(corner + IntVector2(i % footprint.x, i / footprint.x))) return false;
            return true;
        };
        // A goal gives the nearest cell that fits, not necessarily the goal itself; without one
        // the cell is random.
        cell = goalPosition ? GetNearestAvailableCell(*goalPosition, footprint, CellTypes::FLOOR, false, isClear)
                            : GetRandomAvailableCell(footprint, CellTypes::FLOOR, false, isClear);
    }
    if (!cell) {
        Log::Error("failed placement");
        return;
    }
    AIActor* enemy = AIActor::Spawn(prefab, *cell, this, true, AIActorAwakenAnimationType::Spawn, false);
    // An ordinary spawn is finished here; the rest is for those who drop in.
    if (!enemy || !reinforcementSpawn) return;
    // Switched off before the fall begins.
    if (enemy->specRigidbody()) enemy->specRigidbody()->CollideWithOthers = false;
    enemy->HandleReinforcementFallIntoRoom(0);
}

bool RoomHandler::AddMysteriousBulletManToRoom() {
    if (!GameStatsManager::Instance()->AnyPastBeaten()) return false;
    auto* table = OrvikResources::Load<DungeonPlaceable>("MysteriousBullet");
    if (!table) return false;
    // The search for 2 by 2 free cells hands the validator one cell per candidate, the corner.
    std::optional<IntVector2> cell = GetRandomAvailableCell(IntVector2(2, 2), CellTypes::FLOOR, false, IsNoTopWall);
    if (!cell) return false;
    // Takes a place relative to the room: cell (46, 25) in a room at (40, 20) becomes (6, 5).
    table->InstantiateObject(this, *cell - area->basePosition, false, false);
    return true;
}
