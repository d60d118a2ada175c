#pragma once
#include "net/NetProcess.h"

class PlayerController;
class RunningRoutine;

// One player asks the other one to come to him, and that one is brought there if he agrees.
class NetPlayerFiringSyncProcess : public NetProcessOf<NetPlayerFiringSyncProcess> {
public:
    static void Summon(Vector3 place, bool isOpenChest = false);
    static void CancelSummon();
    // Without being asked.
    static void Bring(Vector3 place, bool needForceCamera);
    // After he was brought: doorways are dark until one has seen the room.
    static void ShowWhereHeIs(PlayerController* player);

    // The other one calls.
    void SyncSummon(Vector3 targetPoint, bool isOpenChest);
    void StopSummonCoroutine();

    // Nobody is called from one floor to another.
    void ClearLevelData() override;

private:
    void AcceptSummon(Vector3 targetPoint);
    static FreeRoutine CheckMoveTopoint(Vector3 targetPoint, Ref<PlayerController> mainPlayer);

    Ref<RunningRoutine> coroutine;  // sees whether a called player comes by himself
};
