#pragma once
#include "core/OrvikBehaviour.h"

class RoomHandler;
class spkSpriteAnimationClip;

ENUM(CorpseSpawnControllerState, None = 0, Prespawn = 1, Spawning = 2);

// A corpse out of which another enemy grows.
class CorpseSpawnController : public OrvikBehaviour {
public:
    using State = CorpseSpawnControllerState;

    std::string PrespawnAnim = "corpse_prespawn";
    std::string SpawnAnim = "corpse_spawn";
    std::string EnemyGuid;
    Vector2 LeftSpawnOffset;  // by the side to which the corpse lies
    Vector2 RightSpawnOffset;
    float PrespawnTime = 5;
    float AdditionalPrespawnTime = 5;  // for each other such corpse
    bool CancelOnRoomClear = true;

    // The corpse is that of this enemy.
    void Init(AIActor* aiActor);

    void WhenStarted() override;
    void EachFrame() override;

private:
    void HandleAnimationEvent(spkSpriteAnimator* animator, spkSpriteAnimationClip* clip, int frame);
    void SpawnEnemy();
    // Stays what it is, an ordinary corpse.
    void Cancel();

    State m_state = State::None;
    bool m_isRight = false;
    Ref<RoomHandler> m_room;
};
