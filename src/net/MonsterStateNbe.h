#pragma once
#include <source_location>

#include "engine/net/NetworkBehaviour.h"

class AIActor;

// An enemy of the session. The host's enemy decides; the other peer's copy does as the host says. Deaths are told by
// whoever sees them first.
class MonsterStateNbe : public NetworkBehaviour {
public:
    // By its network id.
    static bool GetMonsterNbe(uint64_t netObjId, MonsterStateNbe*& nbe);
    // The enemy that it stands for on this peer, or null.
    AIActor* HoldMonster();

    // The copy on the other peer takes the same step of the attack: the method that calls this, or the named one. Does
    // nothing but on the host in a session.
    static void SyncMonsterSkills(uint64_t netObjID, const std::string& groupNickName,
                                  const std::string& additionalContrastParameter,
                                  std::source_location step = std::source_location::current());
    static void CustomSyncMonsterSkills(uint64_t netObjID, const std::string& className, const std::string& funName,
                                        const std::string& groupNickName,
                                        const std::string& additionalContrastParameter);

    // With the client id of the peer that tells it.
    void SyncMonsetrStealthDieServerRpc(bool suppressDeathSounds, uint64_t clientId);
    void SyncMonsetrPreDieServerRpc(uint64_t clientId, Vector2 finalDamageDirection);
    void SyncMonsetrDieSpawnBulletServerRpc(uint64_t clientId);
    void SyncMonsetrDieExplodeServerRpc(uint64_t clientId);

    // Of a boss's laser, as the host last told it.
    float newAngle = 0;
    void SyncLaserDataServerRpc(float newAngle);
};
