#pragma once
#include "core/OrvikBehaviour.h"

class AutoAimTarget;
class PixelCollider;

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

    bool IsTailgunDestroyed() const { return m_isTailgunDestroyed; }
    bool IsRadomeDestroyed() const { return m_isRadomeDestroyed; }

    void WhenStarted() override;
    void EachFrame() override;

private:
    float DamageOf(const RedorEduzPart& part) const;
    Routine DestroyPart(const RedorEduzPart& part, std::string animation);
    static void LeaveOnly(AIAnimator& part, const std::string& animation);
    void HurtBody(const RedorEduzPart& part) const;
    void SetChance(const std::string& attack, float probability) const;

    bool m_isTailgunDestroyed = false;
    bool m_isRadomeDestroyed = false;
};
