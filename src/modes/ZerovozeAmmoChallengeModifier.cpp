/*
 * Spawns an enemy where a player's shot ends without having hit one. HandleShot picks the shots
 * that count and waits for their destruction; HandleEnd then weighs distance, combat and the
 * cooldown, which the shots of all players share, and takes a place from FindCell. The enemy is
 * spawned on the spot and reported through s_slime, whose handler spawns the same kind at the same
 * place for the host.
 */
#include "actors/AIActor.h"
#include "combat/shots/InstantDamageOneEnemyProjectile.h"
#include "combat/shots/InstantlyDamageAllProjectile.h"
#include "combat/shots/Projectile.h"
#include "core/OrvikTime.h"
#include "core/Vector2Extensions.h"
#include "dungeon/Dungeon.h"
#include "dungeon/cells/CellData.h"
#include "dungeon/cells/DungeonData.h"
#include "dungeon/rooms/RoomHandler.h"
#include "modes/ChallengeModifier.h"
#include "net/WorldEvent.h"
#include "physics/SpeculativeRigidbody.h"
#include "player/PlayerController.h"
#include "run/EnemyDatabase.h"
#include "run/GameManager.h"
#include "run/WhoPlays.h"

static const WorldEvent<std::string, Vector2> s_slime(
    "CreateMiniSlimeSync", EventPath::ToHost, [](const std::string& enemyGuid, Vector2 place) {
        // The sender takes the place from a whole cell, so the cast loses nothing.
        const IntVector2 cell(static_cast<int>(place.x), static_cast<int>(place.y));
        AIActor* kind = EnemyDatabase::GetOrLoadByGuid(enemyGuid);
        const Dungeon* floor = GameManager::Instance()->Dungeon();  // none while the next one is loaded
        RoomHandler* room = floor && floor->data ? floor->data->GetAbsoluteRoomFromPosition(cell) : nullptr;
        if (kind && room) AIActor::Spawn(kind, place, room, true);
    });

// Shots that miss turn into small enemies where they land.
class ZerovozeAmmoChallengeModifier : public ChallengeModifier {
public:
    std::string SpawnTargetGuid;
    float CooldownBetweenSpawns = 0.2f;
    float SafeRadius = 3;  // from players

    void WhenStarted() override {
        for (PlayerController* player : GameManager::Instance()->AllPlayers())
            player->PostProcessProjectile.Add<&ZerovozeAmmoChallengeModifier::HandleShot>(this);
    }
    // Runs on below 0, which means the same as 0.
    void EachFrame() override { m_cooldown -= OrvikTime::DeltaTime(); }
    void WhenDestroyed() override {
        if (!GameManager::HasInstance()) return;
        for (PlayerController* player : GameManager::Instance()->AllPlayers())
            player->PostProcessProjectile.Remove<&ZerovozeAmmoChallengeModifier::HandleShot>(this);
    }

private:
    void HandleShot(Projectile* projectile, float) {
        // Shots owned by someone else or not counted for challenges don't breed, nor do the two
        // instant kinds.
        if (projectile && As<PlayerController>(projectile->Owner()) && !projectile->SpawnedFromNonChallengeItem &&
            !projectile->TreatedAsNonProjectileForChallenge && !As<InstantDamageOneEnemyProjectile>(projectile) &&
            !As<InstantlyDamageAllProjectile>(projectile))
            projectile->OnDestruction.Add<&ZerovozeAmmoChallengeModifier::HandleEnd>(this);
    }

    void HandleEnd(Projectile* projectile) {
        if (projectile->HasImpactedEnemy || projectile->HasDiedInAir()) return;
        const Vector2 center = projectile->specRigidbody()->UnitCenter();
        const PlayerController* nearest = GameManager::Instance()->GetPlayerClosestToPoint(center);
        // By default 2.9 from the nearest player is too close, 3 is not.
        if (nearest && Vector2::Distance(nearest->CenterPosition(), center) < SafeRadius) return;
        const auto* owner = As<PlayerController>(projectile->Owner());
        const std::optional<IntVector2> cell = FindCell(center);
        AIActor* kind = EnemyDatabase::GetOrLoadByGuid(SpawnTargetGuid);
        // Checked before the cooldown starts, so that a miss with no room for an enemy doesn't use
        // it up. Of several pellets landing together the first that passes sets it and the rest
        // stop here.
        if (!cell || !kind || !owner || !owner->IsInCombat() || m_cooldown > 0) return;
        m_cooldown = CooldownBetweenSpawns;
        AIActor::Spawn(kind, *cell, Cells().GetAbsoluteRoomFromPosition(*cell), true);
        s_slime.Tell(SpawnTargetGuid, cell->ToVector2());
    }

    static const DungeonData& Cells() { return *GameManager::Instance()->Dungeon()->data; }

    static bool IsUsable(IntVector2 place) {
        const CellData* cell = Cells()[place];
        if (!cell || !cell->IsPassable() || cell->isExitCell) return false;
        // A cell without a parentRoom passes the test for enemies, but must still lie in the
        // player's room.
        const RoomHandler* room = cell->parentRoom;
        const PlayerController* player = GameManager::Instance()->BestActivePlayer();
        return player && (!room || room->HasActiveEnemies(RoomHandler::ActiveEnemyType::RoomClear)) &&
               Cells().GetAbsoluteRoomFromPosition(place) == player->CurrentRoom();
    }

    // Where it landed, in front of the wall that it has hit, or beside that.
    static std::optional<IntVector2> FindCell(Vector2 center) {
        IntVector2 cell = Vector2Extensions::ToIntVector2(center, VectorConversions::Round);
        // A hit on a face wall is brought down to the floor before it: from y 20 to 18 in the
        // upper row, to 19 in the lower.
        if (Cells().isFaceWallHigher(cell.x, cell.y))
            cell.y -= 2;
        else if (Cells().isFaceWallLower(cell.x, cell.y))
            cell.y -= 1;
        if (IsUsable(cell)) return cell;
        // Around (10, 18) this tries x 9 to 11, each from y 17 up to 19, and takes the first that
        // is usable.
        for (int x = cell.x - 1; x <= cell.x + 1; x++)
            for (int y = cell.y - 1; y <= cell.y + 1; y++)
                if (IsUsable({x, y})) return IntVector2(x, y);
        // Last resort, which doesn't ask IsUsable; without a room the shot ends with no enemy.
        const PlayerController* player = PlayerInAction();
        const RoomHandler* room = player ? player->CurrentRoom() : nullptr;
        return room ? room->GetNearestAvailableCell(center, IntVector2::One(), CellTypes::FLOOR) : std::nullopt;
    }

    float m_cooldown = 0;
};
CLASS(ZerovozeAmmoChallengeModifier, ChallengeModifier, SpawnTargetGuid, CooldownBetweenSpawns, SafeRadius);
