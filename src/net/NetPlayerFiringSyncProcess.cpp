#include "net/NetPlayerFiringSyncProcess.h"

#include "actors/AIShooter.h"
#include "actors/HealthHaver.h"
#include "actors/StatModifier.h"
#include "app/CoroutineComponent.h"
#include "app/GameEntry.h"
#include "combat/Gun.h"
#include "combat/GunInventory.h"
#include "core/Vector2Extensions.h"
#include "dungeon/Dungeon.h"
#include "dungeon/RoomHandler.h"
#include "engine/scene/Scene.h"
#include "items/Chest.h"
#include "items/LootEngine.h"
#include "items/PickupObject.h"
#include "net/VerificationDropInfo.h"
#include "player/PlayerController.h"
#include "player/PlayerStats.h"
#include "render/spkBaseSprite.h"
#include "run/EncounterTrackable.h"
#include "run/GameManager.h"
#include "run/PickupObjectDatabase.h"

void NetPlayerFiringSyncProcess::SyncPlayerFallDown(PlayerController* remotePlayer) {
    remotePlayer->SetQueuedAnimation(true);
    remotePlayer->StartRoutine(remotePlayer->FallDownCR());
}

void NetPlayerFiringSyncProcess::SyncPlayerGunAni(PlayerController* remotePlayer, Vector3 aimPoint, bool limitAimSpeed,
                                                  float aimTimeScale) {
    const auto* shooter = remotePlayer->GetComponent<AIShooter>();
    if (shooter && shooter->CurrentGun())
        shooter->CurrentGun()->HandleAimRotation(aimPoint, limitAimSpeed, aimTimeScale);
}

// --- Curse and luck ---

static void RaiseTo(PlayerController* player, PlayerStatsStatType stat, float current, float wanted) {
    if (std::abs(wanted - current) < 0.001f) return;
    player->ownerlessStatModifiers.push_back(
        StatModifier::Create(stat, StatModifier::ModifyMethod::ADDITIVE, wanted - current));
    player->stats->RecalculateStats(player);
}

void NetPlayerFiringSyncProcess::SyncPlayerCurseAndLucky(PlayerController* remotePlayer, float curse, float coolness) {
    if (!GameManager::HasInstance() || !remotePlayer) return;
    const bool isPrimary = remotePlayer == GameManager::Instance()->PrimaryPlayer();
    const bool isSecondary = remotePlayer == GameManager::Instance()->SecondaryPlayer();
    const int oldCurse = isPrimary     ? PlayerStats::GetMainPlayerCurse()
                         : isSecondary ? PlayerStats::GetSecondPlayerCurse()
                                       : 0;
    const int oldCoolness = isPrimary     ? PlayerStats::GetMainPlayerCoolness()
                            : isSecondary ? PlayerStats::GetSecondaryPlayerCoolness()
                                          : 0;
    RaiseTo(remotePlayer, PlayerStatsStatType::Curse, static_cast<float>(oldCurse), curse);
    RaiseTo(remotePlayer, PlayerStatsStatType::Coolness, static_cast<float>(oldCoolness), coolness);
}

// --- Death and return ---

void NetPlayerFiringSyncProcess::SyncPlayerDie(PlayerController* remotePlayer) {
    remotePlayer->DieLogic(true, true);
    remotePlayer->IsGhost = true;
    remotePlayer->healthHaver()->SetArmor(0);
    remotePlayer->healthHaver()->ForceSetCurrentHealth(0);
}

void NetPlayerFiringSyncProcess::SyncPlayerRevive(PlayerController* player) {
    if (!player->IsGhost) return;
    GameEntry::Coroutine()->Run(
        player->CoopResurrectInternal(player->transform()->Position(), nullptr, true, false, 0));
    player->IsGhost = false;
    Chest::ToggleCoopChests(false);
}

// Only on the ghost's own peer: the chest that gives it back there may have to be made first.
void NetPlayerFiringSyncProcess::SyncChestRevive(PlayerController* player, Vector2 chestBottomCenter) {
    GameManager* game = GameManager::Instance();
    if (!player->IsGhost || player != game->PrimaryPlayer()) return;
    const IntVector2 cell = ToIntVector2(chestBottomCenter);
    RoomHandler* room = game->Dungeon()->GetRoomFromPosition(cell);
    for (Chest* chest : FindAll<Chest>(true)) {
        const IntVector2 its = ToIntVector2(chest->sprite()->WorldBottomCenter());
        if (game->Dungeon()->GetRoomFromPosition(its) == room) return chest->Open(game->SecondaryPlayer(), false);
    }
    if (!room) return;
    Ref<Chest> chest = room->SpawnRoomRewardChest(nullptr, cell);
    chest->BecomeCoopChest([chest] {
        chest->SetCachedLockedState(false);
        chest->IsMirrorChest = true;
        chest->Open(GameManager::Instance()->SecondaryPlayer(), true);
    });
}

// --- All that it has ---

static void Give(PlayerController* player, const std::vector<int>& ids) {
    for (int id : ids) {
        const PickupObject* pickup = PickupObjectDatabase::GetById(id);
        if (!pickup) continue;
        EncounterTrackable::SuppressNextNotification = true;
        LootEngine::GivePrefabToPlayer(pickup->gameObject(), player, false);
    }
}

void NetPlayerFiringSyncProcess::SyncVerificationDrop(PlayerController* player, const VerificationDropInfo& data) {
    player->inventory->DestroyAllGuns();
    player->RemoveAllPassiveItems();
    player->RemoveAllActiveItems();
    player->IsGhost = data.isGhost;
    if (data.isGhost) player->PublicBecomeGhost();
    Give(player, data.guns);
    if (data.currentUseGun != -1) player->ChangeGunById(data.currentUseGun);
    Give(player, data.passiveItems);
    Give(player, data.activeItems);
    EncounterTrackable::SuppressNextNotification = false;
}
