#pragma once
#include "actors/AIActor.h"
#include "net/NetThingsProcess.h"
#include "net/PlacedSpawnInfos.h"

struct MonsterEnd;

// The enemies of both peers. Only the host decides which there are.
class NetCreateDestroyMonsterProcess
    : public NetThingsProcess<NetCreateDestroyMonsterProcess, AIActor, MonsterSpawnInfo> {
public:
    // False when the session doesn't know it.
    bool SendDeSpawnMonster(uint64_t netObjID, bool isDie, bool needDestory, Vector2 finalDamageDirection);
    void DeSpawnMonster(uint64_t netObjID, const MonsterEnd& end);
    // The last host's waves, which had yet to come. Whoever takes over makes them himself when they do.
    void DropWaves();
    void ClearLevelData() override;

protected:
    const Ref<GameObject>& NetworkTemplate() const override { return Templates().MonsterNgo; }
    size_t Batch() override;
    void Describe(AIActor& monster, MonsterSpawnInfo& info, bool isForJoined) const override;
    const Messages& Session() const override;
    bool IsOver(const AIActor& monster) const override;
    AIActor* Create(const MonsterSpawnInfo& info, RoomHandler& room) override;

private:
    double lastSendSpawnTime = 0;
};
