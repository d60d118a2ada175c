#include "net/MonsterStateNbe.h"

#include "net/GameNetPortal.h"

CLASS(MonsterStateNbe, NetworkBehaviour);

bool MonsterStateNbe::GetMonsterNbe(uint64_t netObjId, MonsterStateNbe*& nbe) { return NotBuiltYet(); }
AIActor* MonsterStateNbe::HoldMonster() { return NotBuiltYet(); }
void MonsterStateNbe::SyncMonsterSkills(uint64_t netObjID, const std::string& groupNickName,
                                        const std::string& additionalContrastParameter, std::source_location step) {
    if (GameNetPortal::IsMultiplayerMode()) NotBuiltYet();
}
void MonsterStateNbe::CustomSyncMonsterSkills(uint64_t netObjID, const std::string& className,
                                              const std::string& funName, const std::string& groupNickName,
                                              const std::string& additionalContrastParameter) {
    if (GameNetPortal::IsMultiplayerMode()) NotBuiltYet();
}
void MonsterStateNbe::SyncMonsetrStealthDieServerRpc(bool suppressDeathSounds, uint64_t clientId) { NotBuiltYet(); }
void MonsterStateNbe::SyncMonsetrPreDieServerRpc(uint64_t clientId, Vector2 finalDamageDirection) { NotBuiltYet(); }
void MonsterStateNbe::SyncMonsetrDieSpawnBulletServerRpc(uint64_t clientId) { NotBuiltYet(); }
void MonsterStateNbe::SyncMonsetrDieExplodeServerRpc(uint64_t clientId) { NotBuiltYet(); }
void MonsterStateNbe::SyncLaserDataServerRpc(float newAngle) { NotBuiltYet(); }
