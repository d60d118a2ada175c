#pragma once
#include "combat/SingleSpawnableGunPlacedObject.h"
#include "core/OrvikBehaviour.h"

// A shield that a gun puts up, until it breaks, its time is over or its owner leaves the room.
class BreakableShieldController : public OrvikBehaviour, public SingleSpawnableGunPlacedObject {
public:
    std::string introAnimation;
    std::string idleAnimation;
    std::string idleBreak1Animation;
    std::string idleBreak2Animation;
    std::string idleBreak3Animation;
    float maxDuration = 60;

    void Initialize(Gun* sourceGun) override;
    void Deactivate() override;
};
