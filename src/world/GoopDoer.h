#pragma once
#include "core/OrvikBehaviour.h"

class DeadlyDeadlyGoopManager;
class GoopDefinition;

ENUM(GoopDoerPositionSource, SpriteCenter = 0, GroundCenter = 1, HitBoxCenter = 2, SpecifyObject = 3);
ENUM(GoopDoerUpdateTiming, Always = 0, IfMoving = 1, TriggerOnly = 2);

// Leaves goop where its object goes, or when something happens to it.
class GoopDoer : public OrvikBehaviour {
public:
    using PositionSource = GoopDoerPositionSource;
    using UpdateTiming = GoopDoerUpdateTiming;

    Ref<GoopDefinition> goopDefinition;
    PositionSource positionSource = PositionSource::SpriteCenter;
    Ref<GameObject> goopCenter;
    UpdateTiming updateTiming = UpdateTiming::Always;
    float updateFrequency = 0.05f;  // seconds from one circle to the next
    bool isTimed = false;           // each circle grows over goopTime
    float goopTime = 1;
    bool updateOnPreDeath = false;
    bool updateOnDeath = false;
    bool updateOnAnimFrames = false;
    bool updateOnCollision = false;
    bool updateOnGrounded = false;
    bool updateOnDestroy = false;
    float defaultGoopRadius = 1;
    bool suppressSplashes = false;
    bool goopSizeVaries = false;
    float varyCycleTime = 1;
    float radiusMin = 0.5f;
    float radiusMax = 1;
    bool goopSizeRandom = false;
    bool UsesDispersalParticles = false;
    float DispersalDensity = 3;
    float DispersalMinCoherency = 0.2f;
    float DispersalMaxCoherency = 1;
    Ref<GameObject> DispersalParticleSystemPrefab;

    // One circle now.
    void GoopItUp();
};
