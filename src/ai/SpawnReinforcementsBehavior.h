#pragma once
#include "ai/BasicAttackBehavior.h"

class spkSpriteAnimationClip;
class spkSpriteAnimator;

ENUM(SpawnReinforcementsBehaviorIndexType, Random = 0, Ordered = 1);
// One enemy for each "spawn" event of the animation, or each staggerDelay.
ENUM(SpawnReinforcementsBehaviorStaggerMode, Animation = 0, Timer = 1);

// Calls in the reinforcements of its room.
class SpawnReinforcementsBehavior : public BasicAttackBehavior {
public:
    using IndexType = SpawnReinforcementsBehaviorIndexType;
    using StaggerMode = SpawnReinforcementsBehaviorStaggerMode;

    int MaxRoomOccupancy = -1;
    int OverrideMaxOccupancyToSpawn = -1;
    std::vector<int> ReinforcementIndices;  // among the layers that the room still has
    IndexType indexType = IndexType::Random;
    bool StaggerSpawns = false;
    StaggerMode staggerMode = StaggerMode::Animation;
    float staggerDelay = 1;
    bool StopDuringAnimation = true;
    bool DisableDrops = true;
    float DelayAfterSpawn = 0;
    int DelayAfterSpawnMinOccupancy = 0;
    std::string DirectionalAnimation;
    bool HideGun = false;
    float StaticCooldown = 0;  // for all creatures that call reinforcements

    void Upkeep() override;
    BehaviorResult Update() override;
    ContinuousBehaviorResult ContinuousUpdate() override;
    void EndContinuousUpdate() override;
    bool IsReady() override;

    // The steps of an attack that the other peer repeats by their names.
    BehaviorResult UseSkill3();  // chooses the layer
    void UseSkill();             // all at once
    void UseSkill2();            // the rest
    void SpawnOneDude();

private:
    enum class State { Idle, Spawning, PostSpawnDelay };

    int Occupancy() const;
    bool HasReleasedAll();
    void Release(int firstObject, int count) const;
    void ToggleGun(bool value) const;
    void HandleAnimationEvent(spkSpriteAnimator* animator, spkSpriteAnimationClip* clip, int frame);

    static inline float s_staticCooldown = 0;
    static inline int s_lastStaticUpdateFrameNum = -1;

    State m_state = State::Idle;
    int m_timesReinforced = 0;
    int m_reinforceIndex = 0;
    int m_reinforceSubIndex = 0;  // the next of the layer's objects
    int m_thingsToSpawn = 0;
    float m_staggerTimer = 0;
    float m_timer = 0;
};
