#pragma once
#include "ai/BasicAttackBehavior.h"
#include "bulletscript/BulletScriptSelector.h"

// The priest melts into the darkness, and shots come out of it.
class ZovoVidaziMergoBehavior : public BasicAttackBehavior {
public:
    BulletScriptSelector shootBulletScript;
    BulletScriptSelector wallBulletScript;
    float darknessFadeTime = 1;
    float fireTime = 8;
    float fireMainMidTime = 0.8f;  // between two shots
    float fireMainDist = 16;
    float fireMainDistVariance = 3;
    float fireWallMidTime = 0.5f;
    std::string teleportOutAnim;
    std::string teleportInAnim;

    void Upkeep() override;
    BehaviorResult Update() override;
    ContinuousBehaviorResult ContinuousUpdate() override;
    void EndContinuousUpdate() override;
};
