#pragma once
#include "engine/core/Dictionary.h"
#include "net/MonsterSyncInfo.h"
#include "net/NetProcess.h"

class AIActor;
class PlayerController;

// Makes the copies of the host's enemies do as the originals do.
class NetMonsterStateSyncProcess : public NetProcessOf<NetMonsterStateSyncProcess> {
public:
    void MonsterSyncInfo(const ::MonsterSyncInfo& info) { allNetObjDic[info.bindNetObjID] = info; }
    static void MonsterSyncAniInfo(AIActor* monster, const ::MonsterSyncAniInfo& info);
    // Whom it goes for on the host; null when that is unknown.
    PlayerController* GetMonsterTarget(uint64_t netObjID) const;
    static void MonsetrSkills(AIActor* monster, const MonsterStep& step);

    static void MonsterPreDie(AIActor* monster, Vector2 finalDamageDirection);
    static void MonsterDieSpawnBullet(AIActor* monster);
    static void MonsterDieExplode(AIActor* monster);

    void Update() override;
    void ClearLevelData() override { allNetObjDic.Clear(); }

private:
    static void Apply(AIActor* monster, const ::MonsterSyncInfo& info);

    Dictionary<uint64_t, ::MonsterSyncInfo> allNetObjDic;
};
