#pragma once
#include "net/NetProcess.h"
#include "net/PlayerNetInfo.h"

class PlayerController;

// Moves the other peer's character as its owner does, by the last record that came from there.
class NetPlayerStateSyncProcess : public NetProcessOf<NetPlayerStateSyncProcess> {
public:
    void SyncPlayerStateInfo(PlayerController* player, const PlayerNetInfo& playerNetInfo);
    void Update() override;

private:
    void Approach() const;

    PlayerNetInfo m_target;
    Ref<PlayerController> remotePlayer;
};
