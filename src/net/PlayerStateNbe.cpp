#include "net/PlayerStateNbe.h"

#include "actors/HealthHaver.h"
#include "app/GameEntry.h"
#include "app/UIComponent.h"
#include "combat/Gun.h"
#include "combat/GunInventory.h"
#include "engine/gfx/Renderer.h"
#include "engine/platform/DateTime.h"
#include "items/PassiveItem.h"
#include "items/PlayerItem.h"
#include "modes/PunchoutController.h"
#include "net/ClientBaseNbe.h"
#include "net/GameNetPortal.h"
#include "net/NetCreateDestroyPlayerProcess.h"
#include "net/NetPlayerFiringSyncProcess.h"
#include "net/NetPlayerStateSyncProcess.h"
#include "net/PlayerGunNetInfo.h"
#include "net/PlayerItemNetInfo.h"
#include "net/SharedEvent.h"
#include "net/SpawnManagerEx.h"
#include "net/VerificationDropInfo.h"
#include "online/MouseFightWindow.h"
#include "online/RoomService.h"
#include "online/UIBattleWindow.h"
#include "online/UIRemotePlayerInfo.h"
#include "player/PlayerController.h"
#include "player/PlayerStats.h"
#include "run/GameManager.h"
#include "world/SpawnManager.h"

CLASS(PlayerStateNbe, NetworkBehaviour);
RECORD(PlayerCounters, maxHp, hp, armor, blanks, curse, lucky);
RECORD(PlayerGunNetInfo, GunId, Ammo, NetCustomObjectId);
RECORD(PlayerItemNetInfo, ItemId, NetCustomObjectId);
RECORD(VerificationDropInfo, isGhost, currentUseGun, guns, activeItems, passiveItems);

using Process = NetPlayerFiringSyncProcess;

// --- The player that it stands for ---

PlayerController* PlayerStateNbe::HoldPlayer() {
    if (!player)
        if (auto* players = NetCreateDestroyPlayerProcess::DirectInstance.Get())
            player = players->GetPlayerFromClientId(OwnerClientId());
    return player.Get();
}

void PlayerStateNbe::OnNetworkSpawn() {
    gameObject()->KeepAcrossScenes();
    gameObject()->SetName(Format("{0}_{1}{2}", Name(), OwnerClientId(), IsOwner() ? "(Owner)" : ""));
    PlayerController* own =
        IsOwner() && GameManager::HasInstance() ? GameManager::Instance()->PrimaryPlayer() : nullptr;
    if (own) own->ClientId = Network::LocalClientId();
    auto* players = NetCreateDestroyPlayerProcess::DirectInstance.Get();
    if (own && players && GameNetPortal::IsViceClient()) players->RequestPlayerSpawnedInfo(Network::ServerClientId());
    ClientBaseNbe::LinkPlayerNgo2(this);
}

void PlayerStateNbe::OnNetworkDespawn() {
    auto* players = NetCreateDestroyPlayerProcess::DirectInstance.Get();
    if (players && !IsOwner()) players->DespawnOtherPlayer(OwnerClientId());
}

// --- Events ---

// Repeats an event with the player's copy, where there is one: on the other peer, or on the owner's as well.
enum class Where { OtherPeer, Everywhere };

template <class... Args>
class PlayerEvent : public SharedEvent<PlayerStateNbe, Args...> {
public:
    using Action = std::function<void(PlayerController* player, const Args&... arguments)>;

    PlayerEvent(EventIds ids, Action action, EventPath path = EventPath::ToOthers, Where where = Where::OtherPeer,
                CallRight right = CallRight::Owner, Delivery delivery = Delivery::Reliable)
        : SharedEvent<PlayerStateNbe, Args...>(
              ids, path,
              [action = std::move(action), where](PlayerStateNbe* state, const Args&... arguments) {
                  if (state->IsOwner() && where == Where::OtherPeer) return;
                  PlayerController* player = state->HoldPlayer();
                  if (player) action(player, arguments...);
              },
              right, delivery) {}
};

// --- Its state ---

static const PlayerEvent<PlayerNetInfo> s_characterInfo(
    {2952930038, 3110278890},
    [](PlayerController* player, const PlayerNetInfo& sent) {
        PlayerNetInfo info = sent;
        info.NetAcceptBoolConvert();
        if (auto* process = NetPlayerStateSyncProcess::DirectInstance.Get()) process->SyncPlayerStateInfo(player, info);
    },
    EventPath::ToOthers, Where::OtherPeer, CallRight::Owner, Delivery::Unreliable);

static const SharedEvent<PlayerStateNbe, PlayerCounters> s_playerInfo(
    {4193126171, 3889256510}, EventPath::ToOthers, [](PlayerStateNbe* state, const PlayerCounters& counters) {
        if (state->IsOwner()) return;
        state->received = counters;
        if (UIRemotePlayerInfo* panel = UIRemotePlayerInfo::Instance())
            panel->UpdateShow(counters.maxHp, counters.hp, counters.armor, counters.blanks);
        Process::SyncPlayerCurseAndLucky(state->HoldPlayer(), counters.curse, counters.lucky);
    });

void PlayerStateNbe::EachFrame() {
    if (!IsOwner() || !CheckSendRate()) return;
    if (HoldPlayer()) SendStateSyncInfo();
    SendPlayerInfoSync();
}

bool PlayerStateNbe::CheckSendRate() {
    const float now = Time::UnscaledTime();
    if (SendRate == 0 || now <= mNextSendTime) return false;
    mNextSendTime = now + SendRate;
    return true;
}

void PlayerStateNbe::SendStateSyncInfo() {
    static constexpr float kLongestSilence = 0.5f;
    PlayerController* held = HoldPlayer();
    if (!held) return;
    PlayerNetInfo info;
    info.pos = held->transform()->Position();
    info.gunAngle = held->lastFlippingAngle;
    info.lastCommandedDirection = held->LastCommandedDirection();
    info.lastNoZeroLastCommandedDirection = held->NonZeroLastCommandedDirection();
    info.aimPoint = held->CurAimPoint;
    info.unadjustedAimPoint = held->unadjustedAimPoint;
    info.date = Time::UnscaledTime();
    info.isOnFire = held->IsOnFire();
    info.nextShotKills = held->healthHaver() && held->healthHaver()->NextShotKills;
    info.renderShow = held->SelfRenderer()->IsEnabled();
    info.NetSendBoolConvert();
    if (info == oldPlayerNetInfo && info.date - oldPlayerNetInfo.date < kLongestSilence) return;
    oldPlayerNetInfo = info;
    s_characterInfo.Tell(this, info);
}

void PlayerStateNbe::SendPlayerInfoSync() {
    PlayerController* held = HoldPlayer();
    if (!held) {
        s_playerInfo.Tell(this, {.blanks = lastSent.blanks});
        return;
    }
    const HealthHaver* health = held->healthHaver();
    lastSent.maxHp = health->GetMaxHealth();
    lastSent.hp = health->GetCurrentHealth();
    lastSent.armor = static_cast<int>(health->Armor());
    lastSent.blanks = held->Blanks();
    if (held == GameManager::Instance()->PrimaryPlayer()) {
        lastSent.curse = static_cast<float>(PlayerStats::GetMainPlayerCurse());
        lastSent.lucky = static_cast<float>(PlayerStats::GetMainPlayerCoolness());
    } else if (held == GameManager::Instance()->SecondaryPlayer()) {
        lastSent.curse = static_cast<float>(PlayerStats::GetSecondPlayerCurse());
        lastSent.lucky = static_cast<float>(PlayerStats::GetSecondaryPlayerCoolness());
    }
    s_playerInfo.Tell(this, lastSent);
}

// --- Guns and blanks ---

static const PlayerEvent<> s_startFire({3942434689, 1188761280}, &PlayerController::RemotePlayerStartFire);
static const PlayerEvent<bool> s_continueFire({4216992257, 12668219}, &PlayerController::RemotePlayerContinueFire);
static const PlayerEvent<bool> s_stopFire({3988337859, 223571540}, &PlayerController::RemotePlayerStopFire);
static const PlayerEvent<int> s_changeGun({2075711478, 2282912511}, &PlayerController::RemotePlayerChangeGun);
static const PlayerEvent<> s_reload({3827274479, 3872254946}, &PlayerController::RemotePlayerReload);
static const PlayerEvent<Vector3, bool, float> s_gunAni({2392873530, 1215565591}, &Process::SyncPlayerGunAni);
static const PlayerEvent<> s_useBlank({1581695828, 526505983}, &PlayerController::RemotePlayerUseBlank);
static const PlayerEvent<> s_ghostUseBlank({1884343649, 245373940}, &PlayerController::RemotePlayerGhostUseBlank);
static const PlayerEvent<int, int> s_addGun({3998661425, 3250960959}, &PlayerController::RemotePlayerAddGun);
static const PlayerEvent<PlayerGunNetInfo> s_dropGun({1036634141, 3504870849}, &PlayerController::RemotePlayerDropGun);
static const PlayerEvent<PlayerGunNetInfo> s_throwGun({4229044179, 3953172661},
                                                      &PlayerController::RemotePlayerThrowGun);
static const SharedEvent<PlayerStateNbe, std::string> s_deSpawnGun({4190408841, 1502394648}, EventPath::ToOthers,
                                                                   [](PlayerStateNbe* state, const std::string& id) {
                                                                       if (!state->IsOwner())
                                                                           SpawnManagerEx::DeSpawnGunItem(
                                                                               SpawnManager::Instance(), id);
                                                                   });

void PlayerStateNbe::SendPlayerStartFireSyncInfo() {
    if (HoldPlayer()) s_startFire.Tell(this);
}
void PlayerStateNbe::SendPlayerContinueFireSyncInfo(bool canAttack) {
    if (HoldPlayer()) s_continueFire.Tell(this, canAttack);
}
void PlayerStateNbe::SendPlayerStopFireSyncInfo(bool canAttack) {
    if (HoldPlayer()) s_stopFire.Tell(this, canAttack);
}
void PlayerStateNbe::SendPlayerChangeGunSyncInfo(int changeIndex) {
    if (HoldPlayer()) s_changeGun.Tell(this, changeIndex);
}
void PlayerStateNbe::SendPlayerReloadSyncInfo() {
    if (HoldPlayer()) s_reload.Tell(this);
}
void PlayerStateNbe::SendPlayerGunAniSyncInfo(Vector3 ownerAimPoint, bool limitAimSpeed, float aimTimeScale) {
    if (!HoldPlayer()) return;
    timer += Time::UnscaledDeltaTime();
    if (timer < interval) return;
    timer = 0;
    s_gunAni.Tell(this, ownerAimPoint, limitAimSpeed, aimTimeScale);
}
void PlayerStateNbe::SendPlayerUseBlankSyncInfo() {
    if (HoldPlayer()) s_useBlank.Tell(this);
}
void PlayerStateNbe::SendPlayerGhostUseBlankSyncInfo() {
    if (HoldPlayer()) s_ghostUseBlank.Tell(this);
}
void PlayerStateNbe::SendPlayerAddGunSyncInfo(int gunId, int ammo) {
    if (HoldPlayer()) s_addGun.Tell(this, gunId, ammo);
}

// The same on both peers, for things that lie in the world: the time in tenths of microseconds, of which no two are
// alike.
std::string PlayerStateNbe::NewObjectId(const char* kind) const {
    static constexpr int64_t kBefore1970 = 621355968000000000, kInMillisecond = 10000;
    static int64_t s_last = 0;
    s_last = std::max(s_last + 1, kBefore1970 + DateTime::UnixMilliseconds() * kInMillisecond);
    return Format("{0}{1}{2}", kind, s_last, OwnerClientId());
}

std::string PlayerStateNbe::SendPlayerDropGunSyncInfo(int gunId, int ammo) {
    const PlayerGunNetInfo info{gunId, ammo, NewObjectId("Gun")};
    s_dropGun.Tell(this, info);
    return info.NetCustomObjectId;
}
std::string PlayerStateNbe::SendPlayerThrowGunSyncInfo(int gunId, int ammo) {
    const PlayerGunNetInfo info{gunId, ammo, NewObjectId("Gun")};
    s_throwGun.Tell(this, info);
    return info.NetCustomObjectId;
}
void PlayerStateNbe::SendPlayerDeSpawnGunSyncInfo(const std::string& gunObjectId) {
    if (!gunObjectId.empty()) s_deSpawnGun.Tell(this, gunObjectId);
}

// --- Items ---

static const PlayerEvent<int> s_addItem({3969865487, 2521235092}, &PlayerController::RemotePlayerAddItem);
static const PlayerEvent<PlayerItemNetInfo> s_dropItem({3536050581, 2923295213},
                                                       &PlayerController::RemotePlayerDropItem);
static const PlayerEvent<> s_useItem({3699878114, 4200353277}, &PlayerController::RemotePlayerUseItem);
static const PlayerEvent<PlayerItemNetInfo> s_shareItem({2101217174, 3431647849},
                                                        &PlayerController::RemotePlayerShareItem);
static const SharedEvent<PlayerStateNbe, std::string> s_deSpawnItem({2606697901, 1104500204}, EventPath::ToOthers,
                                                                    [](PlayerStateNbe* state, const std::string& id) {
                                                                        if (!state->IsOwner())
                                                                            SpawnManagerEx::DeSpawnItem(
                                                                                SpawnManager::Instance(), id);
                                                                    });

void PlayerStateNbe::SendPlayerAddItemSyncInfo(int itemId) { s_addItem.Tell(this, itemId); }
void PlayerStateNbe::SyncPlayerAddItemServerRpc(int itemId) { s_addItem.Tell(this, itemId); }
std::string PlayerStateNbe::SendPlayerDropItemSyncInfo(int itemId) {
    const PlayerItemNetInfo info{itemId, NewObjectId("Item")};
    s_dropItem.Tell(this, info);
    return info.NetCustomObjectId;
}
void PlayerStateNbe::SendPlayerDeSpawnItemSyncInfo(const std::string& netCustomObjectId) {
    if (!netCustomObjectId.empty()) s_deSpawnItem.Tell(this, netCustomObjectId);
}
void PlayerStateNbe::SyncPlayerDeSpawnItemServerRpc(const std::string& netCustomObjectId) {
    s_deSpawnItem.Tell(this, netCustomObjectId);
}
void PlayerStateNbe::SendPlayerUseItemSyncInfo() {
    if (HoldPlayer()) s_useItem.Tell(this);
}
std::string PlayerStateNbe::SendPlayerShareItem(int itemId, const std::string& existNetCustomObjectId) {
    const PlayerItemNetInfo info{itemId, existNetCustomObjectId.empty() ? NewObjectId("Item") : existNetCustomObjectId};
    s_shareItem.Tell(this, info);
    return info.NetCustomObjectId;
}

// --- All that it has: the other peer asks, and the owner's answers ---

static const PlayerEvent<VerificationDropInfo> s_verificationAnswer({77811856, 1088137643},
                                                                    &Process::SyncVerificationDrop, EventPath::ToOthers,
                                                                    Where::Everywhere);
static const SharedEvent<PlayerStateNbe> s_verification({4164988199, 4158648234}, EventPath::ToOwner,
                                                        &PlayerStateNbe::SendResponsesVerificationDrop,
                                                        CallRight::Anybody);

void PlayerStateNbe::SendVerificationDropSyncInfo() {
    if (HoldPlayer()) s_verification.Tell(this);
}
void PlayerStateNbe::SendResponsesVerificationDrop() {
    if (HoldPlayer()) s_verificationAnswer.Tell(this, CreateVerficationInfo());
}

template <class T>
static std::vector<int> IdsOfSaved(const std::vector<Ref<T>>& pickups) {
    std::vector<int> ids;
    for (const Ref<T>& pickup : pickups)
        if (pickup && !pickup->PreventSaveSerialization) ids.push_back(pickup->PickupObjectId);
    return ids;
}

VerificationDropInfo PlayerStateNbe::CreateVerficationInfo() {
    const PlayerController* held = HoldPlayer();
    const Gun* gun = held->inventory->CurrentGun();
    return {held->IsGhost, gun ? gun->PickupObjectId : -1, IdsOfSaved(held->inventory->AllGuns()),
            IdsOfSaved(held->activeItems), IdsOfSaved(held->passiveItems)};
}

// --- Movement ---

static const PlayerEvent<Vector2> s_startRoll({2718872102, 1363799383},
                                              &PlayerController::RemotePlayerStartBrindlecrest);
static const PlayerEvent<> s_stopRoll({2930747751, 3107448345}, &PlayerController::RemotePlayerStopBrindlecrest);
static const PlayerEvent<std::string> s_fallDown({3181796117, 3936263144},
                                                 [](PlayerController* player, const std::string&) {
                                                     Process::SyncPlayerFallDown(player);
                                                 });
static const PlayerEvent<> s_warpTo({3630668805, 605029206}, &Process::SyncPlayerWarpTo);
static const PlayerEvent<> s_pitWarp({1387895446, 763083735}, &Process::SyncPlayerWarpTo);
static const PlayerEvent<Vector3, bool> s_comeToPoint({1696942219, 2419213425},
                                                      [](PlayerController*, Vector3 targetPoint, bool needForceCamera) {
                                                          Process::SyncOtherPlayerPosition(targetPoint,
                                                                                           needForceCamera);
                                                      });
static const PlayerEvent<Vector3, bool, bool> s_summon({2419718044, 2467620158},
                                                       [](PlayerController*, Vector3 targetPoint, bool isOpenChest,
                                                          bool isStopSummon) {
                                                           Process* process = Process::DirectInstance.Get();
                                                           UIBattleWindow* window = UIBattleWindow::Instance();
                                                           if (!process || !window) return;
                                                           if (!isStopSummon)
                                                               return process->SyncSummon(targetPoint, isOpenChest);
                                                           if (!window->BeCallTeamIsShow()) return;
                                                           window->CloseBeCallTeam();
                                                           process->StopSummonCoroutine();
                                                       });
static const PlayerEvent<bool> s_summonResult({2803004839, 2380361178}, [](PlayerController*, bool isAgree) {
    Process::SyncSummonResult(isAgree);
});

void PlayerStateNbe::SendPlayerStartBrindlecrestSyncInfo(Vector2 direction) {
    if (HoldPlayer()) s_startRoll.Tell(this, direction);
}
void PlayerStateNbe::SendPlayerStopBrindlecrestSyncInfo() {
    if (HoldPlayer()) s_stopRoll.Tell(this);
}
void PlayerStateNbe::SendPlayerFallDownSyncInfo(const std::string& aniName) {
    if (HoldPlayer()) s_fallDown.Tell(this, aniName);
}
void PlayerStateNbe::SendPlayerWarpToSyncInfo() { s_warpTo.Tell(this); }
void PlayerStateNbe::SendPlayerHidden3SyncInfo() { s_pitWarp.Tell(this); }
void PlayerStateNbe::SendOtherPlayerComeToPoint(Vector3 targetPoint, bool needForceCamera) {
    s_comeToPoint.Tell(this, targetPoint, needForceCamera);
}
void PlayerStateNbe::SendPlayerSummonSyncInfo(std::optional<Vector3> targetPoint, bool isOpenChest, bool isStopSummon) {
    if (const PlayerController* held = HoldPlayer())
        s_summon.Tell(this, targetPoint.value_or(held->transform()->Position()), isOpenChest, isStopSummon);
}
void PlayerStateNbe::SendPlayerSummonResultSyncInfo(bool isAgree) {
    if (HoldPlayer()) s_summonResult.Tell(this, isAgree);
}

// --- Doors, bosses and fixtures ---

static const PlayerEvent<Vector3> s_openDoor({2656614127, 746643392}, [](PlayerController*, Vector3 doorPos) {
    Process::SyncPlayerOpenDoor(doorPos);
});
static const PlayerEvent<Vector3, Vector3, bool> s_openDoorStart(
    {930653159, 515315730}, [](PlayerController*, Vector3 doorPos, Vector3 targetPoint, bool northSouth) {
        Process::SyncPlayerOpenDoorStart(doorPos, targetPoint, northSouth);
    });
static const PlayerEvent<Vector3, bool> s_bossDoorOpen(
    {364549333, 192411855},
    [](PlayerController*, Vector3 pos, bool haveBoss) { Process::SyncPlayerBossDoorOpen(pos, haveBoss); },
    EventPath::ToOthers, Where::OtherPeer, CallRight::Anybody);
static const PlayerEvent<std::string> s_bossStart({1195524626, 3668390441},
                                                  [](PlayerController*, const std::string& name) {
                                                      Process::SyncPlayerBossStart(name);
                                                  });
static const PlayerEvent<std::string> s_bossEnd(
    {3981905347, 711133917}, [](PlayerController*, const std::string& name) { Process::SyncPlayerBossEnd(name); },
    EventPath::ToAll);
static const PlayerEvent<> s_openLock({3028716195, 4056702362}, &Process::SyncPlayerOpenLock);
static const PlayerEvent<> s_climbStairs({714915595, 549495570}, &Process::SyncPlayerClimbStairs);
static const PlayerEvent<std::string> s_miniDoorWarp({315622067, 912557616},
                                                     [](PlayerController*, const std::string& name) {
                                                         Process::SyncMiniDoorWarp(name);
                                                     });
static const PlayerEvent<int> s_warpPortal({3045031091, 65586454}, [](PlayerController*, int roomIndex) {
    Process::SyncWarpPortal(roomIndex);
});
static const PlayerEvent<PlayerStateNbe::Hidden1SyncType> s_fireplace(
    {1917251044, 424242531}, [](PlayerController* player, PlayerStateNbe::Hidden1SyncType type) {
        if (type == PlayerStateNbe::Hidden1SyncType::Interaction) Process::SyncPlayerFireplace(player);
    });
static const PlayerEvent<> s_crestDoor({1858090467, 2894284553},
                                       [](PlayerController*) { Process::SyncPlayerCrestDoor(); });
static const PlayerEvent<> s_sellPit({3452330130, 751564749}, [](PlayerController*) { Process::SyncPlayerSellPit(); });
static const PlayerEvent<int, int> s_maze({3559908049, 2496316203}, [](PlayerController*, int room, int funtype) {
    Process::SyncPlayerMaze_WarpTo(room, funtype);
});
static const PlayerEvent<float> s_brazier({3122097730, 980495325}, &Process::SyncPlayerBrazierUse);
static const PlayerEvent<float> s_hangingObject({312468876, 363013030}, &Process::SyncPlayerHangingObject);

void PlayerStateNbe::SendPlayerOpenDoorSyncInfo(Vector3 doorPos) { s_openDoor.Tell(this, doorPos); }
void PlayerStateNbe::SendPlayerOpenDoorStart(Vector3 doorPos, Vector3 targetPoint, bool northSouth) {
    s_openDoorStart.Tell(this, doorPos, targetPoint, northSouth);
}
void PlayerStateNbe::SendPlayerBossDoorOpenSyncInfo(Vector3 pos, bool haveBoss) {
    s_bossDoorOpen.Tell(this, pos, haveBoss);
}
void PlayerStateNbe::SendPlayerBossStartSyncInfo(const std::string& name) { s_bossStart.Tell(this, name); }
void PlayerStateNbe::SendPlayerBossEndSyncInfo(const std::string& name) { s_bossEnd.Tell(this, name); }
void PlayerStateNbe::SendPlayerOpenLockSyncInfo() { s_openLock.Tell(this); }
void PlayerStateNbe::SendPlayerClimbStairsSyncInfo() { s_climbStairs.Tell(this); }
void PlayerStateNbe::SendMiniDoorWarp(const std::string& doorName) { s_miniDoorWarp.Tell(this, doorName); }
void PlayerStateNbe::SendWarpPortalSyncInfo(int roomIndex) { s_warpPortal.Tell(this, roomIndex); }
void PlayerStateNbe::SendPlayerHidden1SyncInfo(Hidden1SyncType type) { s_fireplace.Tell(this, type); }
void PlayerStateNbe::SendPlayerHidden2SyncInfo() { s_crestDoor.Tell(this); }
void PlayerStateNbe::SendPlayerHidden4SyncInfo() { s_sellPit.Tell(this); }
void PlayerStateNbe::SendPlayerMazeSyncInfo(int newLivingRoomIndex, int funtype) {
    s_maze.Tell(this, newLivingRoomIndex, funtype);
}
void PlayerStateNbe::SendPlayerBrazierSyncInfo(float rang) { s_brazier.Tell(this, rang); }
void PlayerStateNbe::SendPlayerHangingObjectSyncInfo(float rang) { s_hangingObject.Tell(this, rang); }

// --- Death and revival ---

static const PlayerEvent<> s_die({4145849365, 4272840838}, &Process::SyncPlayerDie);
static const PlayerEvent<> s_revive({459762703, 3269020870}, &Process::SyncPlayerRevive, EventPath::ToAll,
                                    Where::Everywhere, CallRight::Anybody);
static const PlayerEvent<> s_revive2({1667015376, 4161673797}, &Process::SyncPlayerRevive, EventPath::ToOwner,
                                     Where::Everywhere, CallRight::Anybody);
static const PlayerEvent<Vector2> s_chestRevive({313896995, 647249911}, &Process::SyncChestRevive, EventPath::ToAll,
                                                Where::Everywhere, CallRight::Anybody);

void PlayerStateNbe::SendPlayerDieSync() { s_die.Tell(this); }
void PlayerStateNbe::SendPlayerReviveSync() { s_revive.Tell(this); }
void PlayerStateNbe::SendPlayerRevive2Sync() { s_revive2.Tell(this); }
void PlayerStateNbe::SendChestReviveSync(Vector2 chestBottomCenter) { s_chestRevive.Tell(this, chestBottomCenter); }

// --- Looks and followers ---

static const PlayerEvent<int> s_swapToCostume({3541641260, 2059104268}, [](PlayerController* player, int costume) {
    player->NewSwapToAlternateCostume(costume, false);
});
static const PlayerEvent<bool> s_followerToggle({2875793420, 4276238615}, [](PlayerController* player, bool isShow) {
    player->ToggleFollowerShow(isShow, false);
});
static const PlayerEvent<> s_armorTrigger(
    {1485216793, 2588626319}, [](PlayerController* player) { player->OnLostArmor(false); }, EventPath::ToOthers,
    Where::Everywhere);
static const PlayerEvent<> s_petInteraction(
    {2803980693, 4040784055}, [](PlayerController* player) { player->PetInteraction(false); }, EventPath::ToOthers,
    Where::Everywhere);

void PlayerStateNbe::SendPlayerSwapToCostumeSyncInfo(int newCostumeId) { s_swapToCostume.Tell(this, newCostumeId); }
void PlayerStateNbe::SendFollowerToogleSync(bool isShow) { s_followerToggle.Tell(this, isShow); }
void PlayerStateNbe::SendPlayerArmorTriggerSyncInfo() { s_armorTrigger.Tell(this); }
void PlayerStateNbe::SendPlayerPetInteractionSyncInfo() { s_petInteraction.Tell(this); }

// --- The boxing match ---

// As both peers know now, too.
static void ChooseBoxer(int flag) {
    PlayerStateNbe::playerFlag = flag;
    PlayerStateNbe::SetUIShow();
}

static const PlayerEvent<int> s_mousePlayer(
    {699649005, 2379953532},
    [](PlayerController*, int flag) {
        ChooseBoxer(flag);
        if (Process* process = Process::DirectInstance.Get()) process->SyncMousePlayer();
    },
    EventPath::ToOthers, Where::Everywhere);
static const PlayerEvent<int, float> s_failChangePlayer(
    {760395182, 2131437292},
    [](PlayerController*, int flag, float enemyHPValue) {
        ChooseBoxer(flag);
        Process::SyncFailChangePlayer(flag, enemyHPValue);
    },
    EventPath::ToAll, Where::Everywhere);
static const PlayerEvent<bool> s_mouseFailAni(
    {3048170809, 1947578601}, [](PlayerController*, bool isStart) { Process::SyncMouseFailAni(isStart); },
    EventPath::ToOthers, Where::Everywhere);
static const PlayerEvent<int> s_mouseFightOver({2521323823, 1603751942}, [](PlayerController*, int flag) {
    PlayerStateNbe::playerFlag = 0;
    Process::SyncMouseFightOver(flag);
});
static const PlayerEvent<int, std::string, float> s_mouseFightAni({16132129, 974169887}, [](PlayerController*, int flag,
                                                                                            const std::string& aniName,
                                                                                            float facingDirection) {
    Process::SyncMouseFightAni(flag, aniName, facingDirection);
});
static const PlayerEvent<int, int> s_mouseFightHP({1434215708, 3666439389}, [](PlayerController*, int hp, int mouseHp) {
    Process::SyncMouseFightHP(hp, mouseHp);
});

void PlayerStateNbe::SendMousePlayerSync() { s_mousePlayer.Tell(this, playerFlag); }

// The cultist never boxes while somebody else can.
void PlayerStateNbe::SendFailChangePlayerSync(float enemyHPValue) {
    playerFlag = playerFlag == 0 ? 1 : 0;
    const PunchoutController* match = PunchoutController::Instance();
    if (match && match->CheackHaveHeretic() && RoomService::Instnace()->GetCurrentRoomPlayerCount() == 2) {
        auto isCultist = [](const PlayerController* who) {
            return who && who->characterIdentity == PlayableCharacters::CoopCultist;
        };
        const int own = GameNetPortal::IsViceClient() ? 1 : 0;
        if (isCultist(GameManager::Instance()->PrimaryPlayer())) playerFlag = 1 - own;
        if (isCultist(GameManager::Instance()->SecondaryPlayer())) playerFlag = own;
    }
    s_failChangePlayer.Tell(this, playerFlag, enemyHPValue);
}
void PlayerStateNbe::SendMouseFailAniSync(bool isStart) { s_mouseFailAni.Tell(this, isStart); }
void PlayerStateNbe::SendMouseFightAniSync(int flag, const std::string& aniName, float facingDirection) {
    s_mouseFightAni.Tell(this, flag, aniName, facingDirection);
}
void PlayerStateNbe::SendMouseFightHPSync(int hp, int mouseHp) { s_mouseFightHP.Tell(this, hp, mouseHp); }
void PlayerStateNbe::SendMouseFightOverSync(int flag) {
    s_mouseFightOver.Tell(this, flag);
    playerFlag = 0;
}

void PlayerStateNbe::SetUIShow() {
    static constexpr float kWatching = 0.25f;
    UIComponent* ui = GameEntry::UI();
    auto* window = ui ? As<MouseFightWindow>(ui->GetUIWindow(UIWindowId::MouseFight)) : nullptr;
    const bool isBoxing = playerFlag == (GameNetPortal::IsViceClient() ? 1 : 0);
    if (window) window->SetCanvasGroupAlpha(isBoxing ? 1 : kWatching);
}

// --- Back to the hub, and menus ---

static const PlayerEvent<bool> s_returnHall(
    {1510641544, 2443602431},
    [](PlayerController*, bool isStart) {
        PlayerStateNbe::isStartReturn = isStart;
        if (isStart) Process::SyncReturnHall();
    },
    EventPath::ToAll, Where::Everywhere);
static const PlayerEvent<bool> s_challengeReturnHall(
    {3977858907, 3429447269},
    [](PlayerController*, bool isStart) {
        PlayerStateNbe::isStartReturn = isStart;
        if (isStart) Process::SyncChallengeModeReturnHall();
    },
    EventPath::ToAll);
static const SharedEvent<PlayerStateNbe, RemotePlayerHandleState> s_handleState(
    {3754422267, 1711631981}, EventPath::ToOthers, [](PlayerStateNbe* its, RemotePlayerHandleState state) {
        if (!its->IsOwner() && its->HoldPlayer()) its->remotePlayerHandleState = state;
    });

void PlayerStateNbe::SendReturnHallSync(bool _isStartReturn) {
    isStartReturn = _isStartReturn;
    s_returnHall.Tell(this, _isStartReturn);
}
void PlayerStateNbe::SendChallengeModeReturnHallSync(bool _isStartReturn) {
    isStartReturn = _isStartReturn;
    s_challengeReturnHall.Tell(this, _isStartReturn);
}
void PlayerStateNbe::SetRemotePlayerHandleState(RemotePlayerHandleState state) {
    remotePlayerHandleState = state;
    s_handleState.Tell(this, state);
}
