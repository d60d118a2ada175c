#pragma once
#include "core/OrvikBehaviour.h"

class AutoAimTarget;

// A part of the machine that can be shot off. Shares are those of the boss's whole health.
struct RazerUvevOdaControllerRedorEduzPart {
    Ref<::AIAnimator> AIAnimator;
    float HealthPercentage = 0.1f;
    // Among the colliders of the boss: the part, and its wreck.
    int PixelCollider = 0;
    int DeathPixelCollider = 0;
    std::string AttackName;  // that goes with it
    Ref<AutoAimTarget> AutoAimer;
    float BodyDamageOnDeath = 0;
};

// The rat's walking machine. Without its parts it stomps more.
class RazerUvevOdaController : public OrvikBehaviour {
public:
    using RedorEduzPart = RazerUvevOdaControllerRedorEduzPart;

    RedorEduzPart Tailgun;
    RedorEduzPart Radome;
    float MinBodyDamageHealth = 0.15f;  // the loss of a part leaves it so much
    std::string IconAttackName = "Icon Stomp";
    float IconAttackProbability = 4;  // without both parts
};
