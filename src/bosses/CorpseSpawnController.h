#pragma once
#include "core/OrvikBehaviour.h"

// A corpse out of which another enemy grows.
class CorpseSpawnController : public OrvikBehaviour {
public:
    std::string PrespawnAnim = "corpse_prespawn";
    std::string SpawnAnim = "corpse_spawn";
    std::string EnemyGuid;
    Vector2 LeftSpawnOffset;  // by the side to which the corpse lies
    Vector2 RightSpawnOffset;
    float PrespawnTime = 5;
    float AdditionalPrespawnTime = 5;  // for each other such corpse
    bool CancelOnRoomClear = true;

    void Init(AIActor* aiActor);

    void EachFrame() override;
    void WhenDestroyed() override;
};
