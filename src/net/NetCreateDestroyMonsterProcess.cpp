/*
 * Turns the host's enemies into spawn records, builds copies from them and carries out their ends,
 * on top of the general bookkeeping of NetThingsProcess. Describe and Create are two halves of one
 * format: what the first writes relative to the room, the second places by the room's cells. An
 * end begins with SendDeSpawnMonster, which only hands the request to the enemy's MonsterStateNbe;
 * DeSpawnMonster is what acts on the enemy.
 */
#include "net/NetCreateDestroyMonsterProcess.h"

#include "actors/HealthHaver.h"
#include "bosses/enemies/WallMimicController.h"
#include "dungeon/DungeonPlaceableUtility.h"
#include "net/MonsterStateNbe.h"
#include "player/PlayerController.h"
#include "run/EnemyDatabase.h"

RECORD(MonsterSpawnInfo, netObjId, EnemyGuid, sceneId, roomIdx, pos, deferConfiguration, awakenAniType, autoEngage,
       AssignedCurrencyToDrop, CanDropCurrency);

// --- What the host tells ---

size_t NetCreateDestroyMonsterProcess::Batch() {
    static constexpr size_t kMostAtOnce = 50;
    const double now = Time::SecondsSinceStart();
    // Gives 0 until more than kSecondsBetween has passed since the last nonzero answer, and then
    // restarts the clock.
    if (now - lastSendSpawnTime <= kSecondsBetween) return 0;
    lastSendSpawnTime = now;
    return kMostAtOnce;
}

void NetCreateDestroyMonsterProcess::Describe(AIActor& monster, MonsterSpawnInfo& info, bool isForJoined) const {
    info.AssignedCurrencyToDrop = monster.AssignedCurrencyToDrop;
    info.CanDropCurrency = monster.CanDropCurrency;
    // The coins are filled in for every enemy, the rest only for a peer that has joined.
    if (!isForJoined) return;
    info.EnemyGuid = monster.EnemyGuid;
    // True only while the enemy still sleeps. One of a wave that has already come is described as
    // an ordinary enemy, or its copy would be switched off in Create.
    info.deferConfiguration = monster.IsDeferConfiguration && !monster.gameObject()->IsActive();
    info.awakenAniType = static_cast<int>(monster.AwakenAnimType);
    info.autoEngage = monster.IsAutoEngage;
    const auto* wall = monster.GetComponent<WallMimicController>();
    const Vector2 place = wall ? wall->PlacedAt().ToVector2() : Vector2(monster.transform()->Position());
    // Relative to the room's corner: an enemy at (52.5, 31) in a room based at (40, 20) is told as
    // (12.5, 11), and Create cuts that to cell (12, 11).
    if (const RoomHandler* room = RoomOf(info)) info.pos = place - room->area->basePosition.ToVector2();
}

static const NetCreateDestroyMonsterProcess::Messages s_messages("怪物", "怪物数据", "OnCreateMonsters",
                                                                 {0, 1190656812});
const NetCreateDestroyMonsterProcess::Messages& NetCreateDestroyMonsterProcess::Session() const { return s_messages; }

bool NetCreateDestroyMonsterProcess::IsOver(const AIActor& monster) const {
    return monster.healthHaver() && monster.healthHaver()->IsDead();
}

// --- The copies ---

// Each coin is a thing of its own.
static int CoinsOf(int told) {
    // A told 5000 becomes 1000, and -3 becomes 0.
    constexpr int kMost = 1000;
    return std::clamp(told, 0, kMost);
}

AIActor* NetCreateDestroyMonsterProcess::Create(const MonsterSpawnInfo& info, RoomHandler& room) {
    const AIActor* prefab = EnemyDatabase::GetOrLoadByGuid(info.EnemyGuid);
    // A peer that is now host makes the waves himself, so a sleeping enemy from the last host's
    // records would come twice.
    const bool isOfLastHostsWave = info.deferConfiguration && Network::IsServer();
    if (!prefab || isOfLastHostsWave) return nullptr;
    const IntVector2 cell = {static_cast<int>(info.pos.x), static_cast<int>(info.pos.y)};
    GameObject* object = DungeonPlaceableUtility::InstantiateDungeonPlaceable(
        prefab->gameObject(), &room, cell, info.deferConfiguration,
        static_cast<AIActor::AwakenAnimationType>(info.awakenAniType), info.autoEngage, true, -1, -1);
    AIActor* monster = object ? object->GetComponent<AIActor>() : nullptr;
    if (!monster) return nullptr;
    monster->AssignedCurrencyToDrop = CoinsOf(info.AssignedCurrencyToDrop);
    monster->CanDropCurrency = info.CanDropCurrency;
    if (!room.hierarchyParent) return monster;
    object->transform()->SetParent(room.hierarchyParent.Get());
    monster->parentRoom = &room;
    // The copy sleeps until its wave comes; that it is switched off is also how IsOfComingWave
    // knows it.
    if (info.deferConfiguration) {
        object->SetActive(false);
        monster->IsInReinforcementLayer = true;
    }
    return monster;
}

// --- Their ends ---

bool NetCreateDestroyMonsterProcess::SendDeSpawnMonster(uint64_t netObjID, bool isDie, bool needDestory,
                                                        Vector2 finalDamageDirection) {
    MonsterStateNbe* nbe = nullptr;
    // Both are needed: the enemy in the table and the network object that carries the request.
    if (!Find(netObjID) || !MonsterStateNbe::Find(netObjID, nbe)) return false;
    nbe->OnDestroyMonsterServerRpc(
        {.isDie = isDie, .needDestory = needDestory, .finalDamageDirection = finalDamageDirection});
    return true;
}

void NetCreateDestroyMonsterProcess::DeSpawnMonster(uint64_t netObjID, const MonsterEnd& end) {
    // Neither dead nor to be destroyed: the enemy is let go without being harmed here.
    if (!end.isDie && !end.needDestory) return Release(netObjID);
    const Ref<AIActor>* found = Find(netObjID);
    if (!found) return Drop(netObjID);
    // Copied out, since found points to an entry that Forget is about to give up.
    Ref<AIActor> monster = *found;
    if (monster && !end.isDie && Network::IsServer()) return Release(netObjID);  // only the copy is lost
    Forget(netObjID);
    if (monster && !end.isDie) {
        if (monster->parentRoom) monster->parentRoom->DeregisterEnemy(monster, monster->healthHaver()->IsBoss());
        monster->gameObject()->Destroy();
    } else if (monster) {
        const Ref<HealthHaver> health = monster->healthHaver();
        // Set before the death begins, so that the steps below already know whether the body
        // stays.
        health->persistsOnDeath = !end.needDestory;
        monster->ClientDie(end.needDestory, CoinsOf(end.AssignedCurrencyToDrop), end.CanDropCurrency,
                           end.finalDamageDirection);
        health->ForceSetCurrentHealth(0);  // whoever stays lying would fight on, if the last blow was felt only there
        health->SetIsVulnerable(false, "death");  // nobody kills him again where he lies
        health->FinalizeDeath(false, end.finalDamageDirection);
        // A boss may still burst here, and say at last that he is dead. The floor would count as won twice.
        if (monster) health->OnDeath.Remove<&AIActor::Die>(monster);
    }
}

static bool IsOfComingWave(const AIActor* monster) {
    // Asks for the enemy's own switch, so one that is merely under a switched-off parent doesn't
    // count as waiting.
    return monster && monster->IsDeferConfiguration && !monster->gameObject()->IsActiveSelf();
}

void NetCreateDestroyMonsterProcess::DropWaves() {
    for (const Ref<AIActor>& monster : Held()) {
        if (!IsOfComingWave(monster.Get())) continue;
        // Taken off the room's list first, so that the room doesn't go on counting an enemy that
        // is being destroyed.
        if (monster->parentRoom) monster->parentRoom->DeregisterEnemy(monster.Get(), true);
        monster->gameObject()->Destroy();
    }
}

void NetCreateDestroyMonsterProcess::ClearLevelData() {
    // The state objects are cleaned up by the host alone; the base's clearing runs on both peers.
    if (Network::IsServer()) MonsterStateNbe::CleanAll();
    NetThingsProcess::ClearLevelData();
}
