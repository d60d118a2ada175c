#pragma once
#include "engine/Core.h"

class ExplosionData;
enum class CustomSynergyType : int;

ENUM(ProximityMineExplosiveStyle, PROXIMITY = 0, TIMED = 1);

// Explodes when an enemy comes near, or after a time. Times are seconds.
class ProximityMine : public Component {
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
    float HomingDelay = 5;
};
