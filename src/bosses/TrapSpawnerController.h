#pragma once
#include "core/OrvikBehaviour.h"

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
};
