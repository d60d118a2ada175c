#include "modes/GunOverheatChallengeModifier.h"

#include "combat/Gun.h"
#include "net/ClientBaseNbe.h"
#include "net/GameNetPortal.h"
#include "player/PlayerController.h"
#include "world/DeadlyDeadlyGoopManager.h"
#include "world/GoopDefinition.h"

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

void GunOverheatChallengeModifier::ForceGoop(PlayerController* player) {
    const Vector2 center = player->CenterPosition();
    CreateFireCircleForNet(center, Radius);
    ClientBaseNbe* peer = GameNetPortal::IsMultiplayerMode() ? ClientBaseNbe::OwnerInstance.Get() : nullptr;
    if (!peer) return;
    if (GameNetPortal::IsHostClient())
        peer->CreateFireCircleSyncClientRpc(center, Radius);
    else
        peer->CreateFireCircleSyncServerRpc(center, Radius);
}

void GunOverheatChallengeModifier::CreateFireCircleForNet(Vector2 targetPos, float radius) {
    DeadlyDeadlyGoopManager::GetGoopManagerForGoopType(Goop)->TimedAddGoopCircle(targetPos, radius, 0.5f);
}
