#include "modes/HauntedChallengeModifier.h"

#include "actors/AIActor.h"
#include "actors/AIAnimator.h"
#include "actors/HealthHaver.h"
#include "bosses/SpawnEnemyOnDeath.h"
#include "core/Vector2Extensions.h"
#include "dungeon/CellData.h"
#include "dungeon/Dungeon.h"
#include "dungeon/DungeonData.h"
#include "dungeon/RoomHandler.h"
#include "engine/math/Random.h"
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

bool HauntedChallengeModifier::Haunts(const AIActor& enemy) const {
    const std::string& name = enemy.ActorName;
    if (!enemy.IsNormalEnemy || name == "Hollow Point" || enemy.GetComponent<SpawnEnemyOnDeath>() ||
        name == "Zerovoze" || name == "Wailbomb" || name.find("Slugbat") != std::string::npos)
        return false;
    return !name.starts_with("Zoze Zedira ") || Random::Value() <= 0.25f;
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
    if (!data[cell] || data[cell]->isExitCell || data[cell]->parentRoom.Get() != room ||
        data.GetAbsoluteRoomFromPosition(cell) != room)
        return;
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
    if (!GhostOverrideSpawnAnimation.empty() && ghost->aiAnimator()) {
        auto& animations = ghost->aiAnimator()->OtherAnimations;
        const auto awaken = std::ranges::find(animations, "awaken", [](const auto& other) { return other.name; });
        if (awaken != animations.end()) awaken->anim->Prefix = GhostOverrideSpawnAnimation;
    }
    ghost->SetHasBeenEngaged(true);
}
