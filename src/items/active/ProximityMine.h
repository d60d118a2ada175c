#pragma once
#include "core/OrvikBehaviour.h"

class ExplosionData;
class RoomHandler;
class spkSpriteAnimationClip;
enum class CustomSynergyType : int;

ENUM(ProximityMineExplosiveStyle, PROXIMITY = 0, TIMED = 1);

// Explodes when an enemy comes near, or after a time. Times are seconds.
class ProximityMine : public OrvikBehaviour {
public:
    using ExplosiveStyle = ProximityMineExplosiveStyle;

    Ref<ExplosionData> explosionData;
    ExplosiveStyle explosionStyle = ExplosiveStyle::PROXIMITY;
    float detectRadius = 2.5f;
    float explosionDelay = 0.3f;
    bool usesCustomExplosionDelay = false;  // once it is set off, in place of the length of the clip
    float customExplosionDelay = 0.1f;
    std::string deployAnimName;
    std::string idleAnimName;
    std::string explodeAnimName;
    bool MovesTowardEnemies = false;
    bool HomingTriggeredOnSynergy = false;
    CustomSynergyType TriggerSynergy{};
    float HomingRadius = 5;
    float HomingSpeed = 3;
    float HomingDelay = 5;  // the least that a timed one waits

    void WhenStarted() override;
    void EachFrame() override;

private:
    Routine HandleMine();
    Routine WatchForEnemies();
    Routine GoOff();
    // A player who stands on it holds it.
    bool IsSetOff(Vector2 position) const;
    RoomHandler* Room() const;
    void TransitionToIdle(spkSpriteAnimator* animator, spkSpriteAnimationClip* clip);

    bool m_triggered = false;
    bool m_disarmed = false;
};
