#pragma once
#include "actors/AIActor.h"
#include "net/MonsterSyncInfo.h"
#include "net/NetThingBehaviour.h"

class NetCreateDestroyMonsterProcess;

// How the host has ended an enemy.
struct MonsterEnd {
    bool isDie = false;
    bool needDestory = false;  // its object goes too
    Vector2 finalDamageDirection;
    int AssignedCurrencyToDrop = 0;
    bool CanDropCurrency = false;
};

// An enemy of the session. The host's enemy decides; the other peer's copy does as the host says. Deaths are told by
// whoever sees them first.
class MonsterStateNbe : public NetThingBehaviour<MonsterStateNbe, NetCreateDestroyMonsterProcess, AIActor> {
public:
    static bool GetMonsterNbe(uint64_t netObjId, MonsterStateNbe*& nbe) { return Find(netObjId, nbe); }
    // The enemy that it stands for on this peer, or null.
    AIActor* HoldMonster();

    // The copy on the other peer takes the same step of the attack. Does nothing but on the host in a session.
    static void SyncMonsterSkills(uint64_t netObjID, const MonsterStep& step);
    void SendAnimation(const MonsterSyncAniInfo& animation);
    void SendFallIntoRoom(float delay);
    void FallIntoRoom(float delay);
    // The copy of one that has waited for its time since the floor was made.
    static void Wake(AIActor* monster);

    // Asks the host for the enemy's end; the host ends it on both peers.
    void OnDestroyMonsterServerRpc(const MonsterEnd& end);
    void DespawnAs(MonsterEnd end);

    // Told by the peer with that client id.
    void SyncMonsetrStealthDieServerRpc(bool suppressDeathSounds, uint64_t clientId);
    void SyncMonsetrPreDieServerRpc(uint64_t clientId, Vector2 finalDamageDirection);
    void SyncMonsetrDieSpawnBulletServerRpc(uint64_t clientId);
    void SyncMonsetrDieExplodeServerRpc(uint64_t clientId);

    // Of a boss's laser, as the host last told it.
    float newAngle = 0;
    void SyncLaserDataServerRpc(float newAngle);

    void OnNetworkDespawn() override;
    void EachFrame() override;

    // What the host has told of its end.
    MonsterEnd end;

protected:
    void WhenFound(AIActor& monster) override;
    void WhenLost() override;

private:
    void SendState(AIActor* monster);

    int m_currencyToDrop = 0;  // of the enemy, also when it is gone
    bool m_canDropCurrency = false;
    bool objSpawned = false;
    std::optional<float> needFallIntoRoom;  // told before the enemy was there
};
