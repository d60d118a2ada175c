#pragma once
#include "ai/BasicAttackBehavior.h"
#include "ai/ChargeParts.h"
#include "ai/ContactSettings.h"
#include "dungeon/cells/CellType.h"

// The base of attacks that rush at somebody. Meanwhile the creature has contacts of its own, goes over pits, too, and
// leaves a trail.
class RushBehavior : public BasicAttackBehavior {
public:
    std::string chargeAnim;
    std::string hitAnim;
    float chargeSpeed = 0;
    float chargeKnockback = 50;
    float chargeDamage = 0.5f;
    bool chargeDustUps = false;
    float chargeDustUpInterval = 0;
    Ref<GameObject> launchVfx;
    Ref<GameObject> trailVfx;
    Ref<Transform> trailVfxParent;
    Ref<GameObject> hitVfx;
    Ref<GameObject> nonActorHitVfx;

    void Start() override;

protected:
    Vector2 Center() const;
    void BeginRush(float direction, bool suppressHitStates = false);
    void EndRush();

private:
    ContactSettings m_usual;
    CellTypes m_usualTiles{};
    ChargeTrail m_trail;
};
