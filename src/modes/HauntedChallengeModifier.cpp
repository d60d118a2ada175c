/*
 * Listens on its own players for damage to enemies and may raise a ghost where a killed enemy
 * stood. HandleDamage sifts the kill and its place, then spawns through Rise. A vice client tells
 * the host through s_ghost instead, and CreateGhostForNet finds the room there by its net id and
 * ends in the same Rise. Listening lasts from WhenStarted to WhenDestroyed.
 */
#include "modes/HauntedChallengeModifier.h"

#include "actors/AIActor.h"
#include "actors/AIAnimator.h"
#include "actors/HealthHaver.h"
#include "bosses/enemies/SpawnEnemyOnDeath.h"
#include "core/Vector2Extensions.h"
#include "dungeon/Dungeon.h"
#include "dungeon/cells/CellData.h"
#include "dungeon/cells/DungeonData.h"
#include "dungeon/rooms/RoomHandler.h"
#include "engine/math/Random.h"
#include "modes/EnemyDeathChallenges.h"
#include "net/GameNetPortal.h"
#include "net/WorldEvent.h"
#include "player/PlayerController.h"
#include "run/EnemyDatabase.h"
#include "run/GameManager.h"

CLASS(HauntedChallengeModifier, ChallengeModifier, GhostGuid, Chance, GhostOverrideSpawnAnimation);

void HauntedChallengeModifier::WhenStarted() {
    for (PlayerController* player : OwnPlayers())
        player->OnAnyEnemyReceivedDamage.Add<&HauntedChallengeModifier::HandleDamage>(this);
}
void HauntedChallengeModifier::WhenDestroyed() {
    for (PlayerController* player : OwnPlayers())
        player->OnAnyEnemyReceivedDamage.Remove<&HauntedChallengeModifier::HandleDamage>(this);
}

// An enemy without a ChallengePart passes, one with GhostChance of 1 or more passes too, and 0 or
// less refuses. In between, a second roll comes on top of Chance: 0.5 there and 0.4 here give a
// ghost for about one kill in five.
bool HauntedChallengeModifier::Haunts(const AIActor& enemy) const {
    if (!enemy.IsNormalEnemy || enemy.GetComponent<SpawnEnemyOnDeath>()) return false;
    const auto* part = enemy.GetComponent<ChallengePart>();
    return !part || part->GhostChance >= 1 || (part->GhostChance > 0 && Random::Value() <= part->GhostChance);
}

static const WorldEvent<Vector2, std::string> s_ghost("CreateGhostBulletSync", EventPath::ToHost,
                                                      &HauntedChallengeModifier::CreateGhostForNet);

void HauntedChallengeModifier::HandleDamage(float, bool fatal, HealthHaver* target) {
    if (!fatal || target->HasHealthBar() || Random::Value() >= Chance) return;
    const AIActor* enemy = target->aiActor();
    if (!enemy || !Haunts(*enemy)) return;
    const PlayerController* player = GameManager::Instance()->BestActivePlayer();
    RoomHandler* room = player ? player->CurrentRoom() : nullptr;
    if (!room || enemy->parentRoom.Get() != room || !room->HasActiveEnemies(RoomHandler::ActiveEnemyType::RoomClear))
        return;

    const Vector2 place = enemy->CenterPosition();
    const DungeonData& data = *GameManager::Instance()->Dungeon()->data;
    const IntVector2 cell = Vector2Extensions::ToIntVector2(place);
    // The null test comes first, since the other tests read the cell. Exit cells and cells that
    // either lookup gives to another room are refused, so a ghost belongs to the room it stands
    // in.
    if (!data[cell] || data[cell]->isExitCell || data[cell]->parentRoom.Get() != room ||
        data.GetAbsoluteRoomFromPosition(cell) != room)
        return;
    // The room goes over the net as its id, because a pointer means nothing to the other peer.
    if (GameNetPortal::IsMultiplayerMode() && GameNetPortal::IsViceClient())
        s_ghost.Tell(place, room->NetGuid);
    else
        Rise(place, room);
}

void HauntedChallengeModifier::CreateGhostForNet(Vector2 targetPos, const std::string& roomNetID) {
    if (RoomHandler* room = GameManager::GetRoomForNetID(roomNetID)) Rise(targetPos, room);
}

void HauntedChallengeModifier::Rise(Vector2 place, RoomHandler* room) const {
    AIActor* kind = EnemyDatabase::GetOrLoadByGuid(GhostGuid);
    AIActor* ghost = kind ? AIActor::Spawn(kind, place, room, true) : nullptr;
    if (!ghost) return;
    // This changes the spawned ghost, not the loaded kind, and only its "awaken" entry. Without
    // such an entry the ghost keeps its animations.
    if (!GhostOverrideSpawnAnimation.empty() && ghost->aiAnimator()) {
        auto& animations = ghost->aiAnimator()->OtherAnimations;
        const auto awaken = std::ranges::find(animations, "awaken", [](const auto& other) { return other.name; });
        if (awaken != animations.end()) awaken->anim->Prefix = GhostOverrideSpawnAnimation;
    }
    ghost->SetHasBeenEngaged(true);
}
