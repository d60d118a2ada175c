/*
 * Makes the other peer's copy of an enemy follow the host's original. EachFrame sends how it
 * stands, while animations, behaviour steps and falls into the room go out as they happen; the
 * receiver applies them to the copy that HoldMonster finds. Its end has two sides: MonsterEvents
 * repeat the effects of dying on the other peer, and a request to the host leads to DespawnAs,
 * which settles the loot, sends the MonsterEnd and destroys the object. OnNetworkDespawn then
 * passes that end on.
 */
#include "net/MonsterStateNbe.h"

#include "actors/AIActor.h"
#include "actors/AIAnimator.h"
#include "actors/AIShooter.h"
#include "actors/HealthHaver.h"
#include "ai/BehaviorSpeculator.h"
#include "combat/guns/Gun.h"
#include "dungeon/rooms/RoomHandler.h"
#include "engine/core/Limits.h"
#include "engine/gfx/Renderer.h"
#include "net/GameNetPortal.h"
#include "net/MonsterEvent.h"
#include "net/NetCreateDestroyMonsterProcess.h"
#include "net/NetMonsterStateSyncProcess.h"
#include "physics/SpeculativeRigidbody.h"
#include "player/PlayerController.h"
#include "run/GameManager.h"
#include "run/WhoPlays.h"

CLASS(MonsterStateNbe, NetworkBehaviour);
RECORD(MonsterEnd, isDie, needDestory, finalDamageDirection, AssignedCurrencyToDrop, CanDropCurrency);
RECORD(MonsterSyncInfo, bindNetObjID, pos, atkTargetClientID, currentGunAngle, overrideAimPoint, aimPoint,
       facingDirection, warpClipDuration, currentHP, allBoolValue);
RECORD(MonsterSyncAniInfo, bindNetObjID, flag, aniName, duration, suppressHitStates, overrideHitState, warpClipDuration,
       skipChildAnimators, clipTimeSeconds);
RECORD(MonsterStep, className, funName, groupNickName, additionalContrastParameter, frameTime, decisionTime);
LIMITS(MonsterStep, AT_MOST(frameTime, 1), AT_MOST(decisionTime, 1));

// --- The enemy that it stands for ---

AIActor* MonsterStateNbe::HoldMonster() { return Hold(); }

void MonsterStateNbe::WhenFound(AIActor& monster) {
    objSpawned = true;
    // Kept here because DespawnAs may run when the enemy itself is already gone.
    m_currencyToDrop = monster.AssignedCurrencyToDrop;
    m_canDropCurrency = monster.CanDropCurrency;
    // A fall that was told before the enemy existed. It is taken out of the field first, so it
    // happens only once.
    if (needFallIntoRoom) FallIntoRoom(*std::exchange(needFallIntoRoom, {}));
}

// The host is to know.
void MonsterStateNbe::WhenLost() {
    // DespawnAs refuses an enemy that never spawned, so on the host a lost one has to count as
    // spawned or its object would stay.
    objSpawned = true;
    OnDestroyMonsterServerRpc({.needDestory = true});
}

void MonsterStateNbe::OnNetworkDespawn() {
    NetThingBehaviour::OnNetworkDespawn();
    // By now end holds what DespawnAs set on the host or s_end brought to the client; without
    // either it still has its defaults.
    if (auto* process = NetCreateDestroyMonsterProcess::DirectInstance.Get())
        process->DeSpawnMonster(NetworkObjectId(), end);
}

// --- How it stands ---

// The host's own client has the originals.
static ClientTargets OtherPeer() { return TargetsOf(EventPath::ToOthers, Network::LocalClientId()); }

static const SharedEvent<MonsterStateNbe, MonsterSyncInfo> s_state(
    "MonsterStateNbe.SyncMonsetrInfo", EventPath::FromHost, [](MonsterStateNbe* nbe, const MonsterSyncInfo& info) {
        auto* process = NetMonsterStateSyncProcess::DirectInstance.Get();
        // The owner is left out, so that the original is never overwritten by its own report.
        if (process && !nbe->IsOwner() && nbe->HoldMonster()) process->MonsterSyncInfo(info);
    });

void MonsterStateNbe::EachFrame() {
    AIActor* held = HoldMonster();
    // Both are needed: the receivers of s_state ignore it if they own the enemy, and only the host
    // may send it.
    if (held && IsOwner() && Network::IsServer() && IsTimeToSend()) SendState(held);
}

static int16_t FlagsOf(AIActor* monster) {
    const AIAnimator* animator = monster->aiAnimator();
    const SpeculativeRigidbody* body = monster->specRigidbody();
    const Renderer* renderer = monster->renderer();
    // A part that is missing gives the same as one that says no: without an animator, the three
    // flags taken from it stay unset.
    const std::pair<bool, MonsterFlag> flags[] = {
        {monster->gameObject()->IsActive(), kMonsterActive},
        {monster->toggleRenderRecordBool, kMonsterRenderersOn},
        {animator && animator->LockFacingDirection, kMonsterLocksFacing},
        {animator && animator->NeedFly, kMonsterNeedsFly},
        {animator && animator->NeedMove, kMonsterNeedsMove},
        {monster->IsGone, kMonsterGone},
        {body && body->CollideWithOthers, kMonsterCollides},
        {monster->healthHaver() && monster->healthHaver()->IsBoss(), kMonsterIsBoss},
        {renderer && renderer->IsEnabled(), kMonsterIsDrawn},
        {monster->IsBlackPhantom(), kMonsterIsJammed}};
    // Gathered in an int, which the bitwise operators work in anyway, and narrowed once at the
    // end.
    int result = 0;
    for (const auto& [isSet, flag] : flags)
        if (isSet) result |= flag;
    return static_cast<int16_t>(result);
}

void MonsterStateNbe::SendState(AIActor* held) {
    static constexpr float kFarthest = 21;
    const PlayerController* nearest = GameManager::Instance()->GetPlayerClosestToPoint(held->transform()->Position());
    // An enemy more than 21 from the nearest player isn't reported, so its copy keeps the last
    // state until somebody comes closer. When there is no player to measure from, it is sent.
    if (nearest && Vector2::Distance(held->transform()->Position(), nearest->transform()->Position()) > kFarthest)
        return;
    MonsterSyncInfo info;
    info.bindNetObjID = NetworkObjectId();
    info.pos = held->transform()->Position();
    const auto* target =
        held->behaviorSpeculator() ? As<PlayerController>(held->behaviorSpeculator()->PlayerTarget()) : nullptr;
    // Only a player counts as target here; with another or none, the field keeps its default.
    if (target) info.atkTargetClientID = target->ClientId;
    if (const AIShooter* shooter = held->aiShooter()) {
        if (shooter->CurrentGun()) info.currentGunAngle = shooter->CurrentGun()->gunAngle;
        // No override travels as the zero vector, so the receiver can't tell it from an aim at the
        // origin.
        info.overrideAimPoint = shooter->OverrideAimPoint.value_or(Vector2());
    }
    if (const SpeculativeRigidbody* body = held->TargetRigidbody())
        info.aimPoint = body->GetUnitCenter(ColliderType::HitBox);
    if (AIAnimator* animator = held->aiAnimator()) {
        info.facingDirection = animator->FacingDirection();
        if (animator->CurrentActionState()) info.warpClipDuration = animator->CurrentActionState()->WarpClipDuration;
    }
    if (held->healthHaver()) info.currentHP = held->healthHaver()->GetCurrentHealth();
    info.allBoolValue = FlagsOf(held);
    // Sent under the id that the receiver looks the enemy up by, and not to the host's own client,
    // which shares the original.
    s_state.TellOnly(this, OtherPeer(), info);
}

// --- What it does ---

static const SharedEvent<MonsterStateNbe, MonsterSyncAniInfo> s_animation(
    "MonsterStateNbe.SyncMonsetrAniInfo", EventPath::FromHost,
    [](MonsterStateNbe* nbe, const MonsterSyncAniInfo& animation) {
        if (!nbe->IsOwner() && nbe->HoldMonster())
            NetMonsterStateSyncProcess::MonsterSyncAniInfo(nbe->HoldMonster(), animation);
    });
static const SharedEvent<MonsterStateNbe, MonsterStep> s_step("MonsterStateNbe.SyncMonsetrSkills", EventPath::FromHost,
                                                              [](MonsterStateNbe* nbe, const MonsterStep& step) {
                                                                  if (!nbe->IsOwner() && nbe->HoldMonster())
                                                                      NetMonsterStateSyncProcess::MonsetrSkills(
                                                                          nbe->HoldMonster(), step);
                                                              });
static const SharedEvent<MonsterStateNbe, float> s_fallIntoRoom("MonsterStateNbe.SyncMonsetrFallIntoRoom",
                                                                EventPath::FromHost,
                                                                [](MonsterStateNbe* nbe, float delay) {
                                                                    if (!nbe->IsOwner()) nbe->FallIntoRoom(delay);
                                                                });

void MonsterStateNbe::SendAnimation(const MonsterSyncAniInfo& animation) {
    s_animation.TellOnly(this, OtherPeer(), animation);
}

void MonsterStateNbe::SyncMonsterSkills(uint64_t netObjID, const MonsterStep& step) {
    MonsterStateNbe* nbe = nullptr;
    // Callers needn't check where they are: in single play, on a client or for an enemy without a
    // network object, the step just isn't sent.
    if (!GameNetPortal::IsMultiplayerMode() || !Network::IsServer() || !GetMonsterNbe(netObjID, nbe)) return;
    s_step.TellOnly(nbe, OtherPeer(), step);
}

void MonsterStateNbe::SendFallIntoRoom(float delay) { s_fallIntoRoom.TellOnly(this, OtherPeer(), delay); }

void MonsterStateNbe::FallIntoRoom(float delay) {
    AIActor* held = HoldMonster();
    if (!held) {
        // Not found yet, so the delay waits for WhenFound, which calls this again. If objSpawned
        // is set, the enemy was here and has gone, and the fall is dropped.
        if (!objSpawned) needFallIntoRoom = delay;
        return;
    }
    // Comes first, so that the fall starts on an enemy that is active and set up in its room.
    Wake(held);
    held->HandleReinforcementFallIntoRoom(delay);
}

void MonsterStateNbe::Wake(AIActor* monster) {
    monster->gameObject()->SetActive(true);
    // Without a room the enemy is only switched on.
    if (!monster->parentRoom) return;
    monster->parentRoom->ForceConfigureForNet(monster->gameObject());
    const PlayerController* player = OwnPlayer();
    // The room is sealed only around this peer's own player; if he is elsewhere, the enemy's
    // arrival leaves it open.
    if (player && player->CurrentRoom() == monster->parentRoom) monster->parentRoom->SealRoom();
}

static const SharedEvent<MonsterStateNbe, float> s_laser("MonsterStateNbe.SyncLaserData", EventPath::ToAll,
                                                         [](MonsterStateNbe* nbe, float angle) {
                                                             nbe->newAngle = angle;
                                                         });
// Goes to all, so the field is set by the event alone and not here.
void MonsterStateNbe::SyncLaserDataServerRpc(float angle) { s_laser.Tell(this, angle); }

// --- Its end ---

static const SharedEvent<MonsterStateNbe, MonsterEnd> s_end("MonsterStateNbe.OnDestoryMonster", EventPath::FromHost,
                                                            [](MonsterStateNbe* nbe, const MonsterEnd& end) {
                                                                // Only noted. The despawn that follows is what acts
                                                                // on it, in OnNetworkDespawn.
                                                                nbe->end = end;
                                                            });
static const SharedEvent<MonsterStateNbe, MonsterEnd> s_askEnd("MonsterStateNbe.AskDestroyMonster", EventPath::ToHost,
                                                               &MonsterStateNbe::DespawnAs, CallRight::Anybody);

void MonsterStateNbe::OnDestroyMonsterServerRpc(const MonsterEnd& wanted) { s_askEnd.Tell(this, wanted); }

// Runs on the host for requests from both peers, so the first death wins. After one with isDie,
// the needDestory request that WhenLost sends is turned away and the death stands; a plain removal
// doesn't set isDie and so doesn't block a death that still comes in time.
void MonsterStateNbe::DespawnAs(MonsterEnd wanted) {
    const AIActor* held = HoldMonster();
    if (!objSpawned || end.isDie) return;  // a copy that is lost while it dies doesn't bring it back
    // Whatever the asker filled in is replaced by the host's own values, so both peers see the
    // same loot. When the enemy is gone, those noted in WhenFound are used.
    wanted.AssignedCurrencyToDrop = held ? held->AssignedCurrencyToDrop : m_currencyToDrop;
    wanted.CanDropCurrency = held ? held->CanDropCurrency : m_canDropCurrency;
    // The host keeps its own copy, since s_end goes only to the other peer.
    end = wanted;
    // Has to go out before Destroy: the event travels by this object, and the client needs the end
    // when its despawn comes.
    s_end.TellOnly(this, OtherPeer(), wanted);
    gameObject()->Destroy();
}

// The peer that sends one of these events is skipped when it arrives, so it must have done the
// same to its own enemy already.
static const MonsterEvent<bool> s_stealthDie("SyncMonsetrStealthDie", [](AIActor* monster, bool suppressDeathSounds) {
    monster->EraseFromExistence(suppressDeathSounds, false);
});
static const MonsterEvent<Vector2> s_preDie("SyncMonsetrPreDie", &NetMonsterStateSyncProcess::MonsterPreDie);
static const MonsterEvent<> s_dieBullets("SyncMonsetrDieSpawnBullet",
                                         &NetMonsterStateSyncProcess::MonsterDieSpawnBullet);
static const MonsterEvent<> s_dieExplode("SyncMonsetrDieExplode", &NetMonsterStateSyncProcess::MonsterDieExplode);

// The id names the peer that has acted. With another peer's id, the effect would run a second time
// here and not at all there.
void MonsterStateNbe::SyncMonsetrStealthDieServerRpc(bool suppressDeathSounds, uint64_t clientId) {
    s_stealthDie.Tell(this, clientId, suppressDeathSounds);
}
// The direction of the last hit goes along, because the other peer didn't work out that hit
// itself.
void MonsterStateNbe::SyncMonsetrPreDieServerRpc(uint64_t clientId, Vector2 finalDamageDirection) {
    s_preDie.Tell(this, clientId, finalDamageDirection);
}
void MonsterStateNbe::SyncMonsetrDieSpawnBulletServerRpc(uint64_t clientId) { s_dieBullets.Tell(this, clientId); }
void MonsterStateNbe::SyncMonsetrDieExplodeServerRpc(uint64_t clientId) { s_dieExplode.Tell(this, clientId); }
