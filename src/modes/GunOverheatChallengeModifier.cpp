/*
 * Lays a circle of goop around a player who reloads an empty clip. HandleReload tests the clip,
 * and ForceGoop lays the circle here and sends it on. ForceGoop is public because the gun queue
 * also calls it, for reloads that it forces itself.
 */
#include "modes/GunOverheatChallengeModifier.h"

#include "combat/guns/Gun.h"
#include "net/GameNetPortal.h"
#include "net/WorldEvent.h"
#include "player/PlayerController.h"
#include "world/goop/DeadlyDeadlyGoopManager.h"
#include "world/goop/GoopDefinition.h"

CLASS(GunOverheatChallengeModifier, ChallengeModifier, Goop, Radius);

void GunOverheatChallengeModifier::WhenStarted() {
    for (PlayerController* player : OwnPlayers())
        player->OnReloadedGun.Add<&GunOverheatChallengeModifier::HandleReload>(this);
}
void GunOverheatChallengeModifier::WhenDestroyed() {
    for (PlayerController* player : OwnPlayers())
        player->OnReloadedGun.Remove<&GunOverheatChallengeModifier::HandleReload>(this);
}

void GunOverheatChallengeModifier::HandleReload(PlayerController* player, Gun* gun) {
    if (gun->ClipShotsRemaining() == 0) ForceGoop(player);
}

static const WorldEvent<Vector2, float> s_circle("CreateFireCircleSync", EventPath::FromHost,
                                                 &GunOverheatChallengeModifier::CreateFireCircleForNet);
// Both events end in the same handler: the host tells the others, and everyone else tells the
// host.
static const WorldEvent<Vector2, float> s_circleForHost("CreateFireCircleForHost", EventPath::ToHost,
                                                        &GunOverheatChallengeModifier::CreateFireCircleForNet);

void GunOverheatChallengeModifier::ForceGoop(PlayerController* player) {
    const Vector2 center = player->CenterPosition();
    // Laid at once, without waiting for the network.
    CreateFireCircleForNet(center, Radius);
    (GameNetPortal::IsHostClient() ? s_circle : s_circleForHost).Tell(center, Radius);
}

void GunOverheatChallengeModifier::CreateFireCircleForNet(Vector2 targetPos, float radius) {
    // The radius may come from a message, so it is held to this challenge's own: 10 becomes 3 when
    // Radius is 3, while 2 stays 2.
    DeadlyDeadlyGoopManager::GetGoopManagerForGoopType(Goop)->TimedAddGoopCircle(targetPos, std::min(radius, Radius),
                                                                                 0.5f);
}
