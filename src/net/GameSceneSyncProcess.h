#pragma once
#include "net/NetProcess.h"

// Puts the trapdoor of the mines where the host has it, which is told before this peer has made its own.
class GameSceneSyncProcess : public NetProcessOf<GameSceneSyncProcess> {
public:
    void SyncHidden3DoorPos(Vector3 pos) { hidden3DoorPos = pos; }
    void Update() override;

private:
    Vector3 hidden3DoorPos;
    Vector3 usedPos;
};
