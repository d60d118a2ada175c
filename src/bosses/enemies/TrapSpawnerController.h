#pragma once
#include "core/OrvikBehaviour.h"

class RoomHandler;

// Lays traps in a boss's room.
class TrapSpawnerController : public OrvikBehaviour {
public:
    Ref<GameObject> Trap;
    Ref<GameObject> PoofVfx;
    std::vector<Vector2> RoomPositionOffsets;  // one a trap
    std::vector<float> SpawnDelays;
    Vector2 VfxOffset;
    float VfxLeadTime = 0;
    float AdditionalTriggerDelayTime = 0;  // for which new traps sleep
    bool SpawnOnIntroFinished = false;
    bool DestroyOnDeath = false;

    void WhenStarted() override;
    void WhenDestroyed() override;

private:
    void OnIntroFinished();
    void OnDeath(Vector2 direction);
    Routine SpawnTraps();
    Routine SpawnTrap(Vector2 pos);
    void DestroyTraps();
    // Goes on without the boss.
    static FreeRoutine DestroyTrap(Ref<TrapSpawnerController> self, Ref<GameObject> trap);

    Ref<RoomHandler> m_room;
    std::vector<Ref<GameObject>> m_traps;
};
