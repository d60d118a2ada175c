#pragma once
#include "world/effects/VFXPool.h"

class AIActor;

// What a creature does to those whom it touches. Charges have their own, and give the old ones back.
struct ContactSettings {
    float knockback = 0;
    float damage = 0;
    VFXPool vfx;          // on actors
    VFXPool nonActorVfx;  // and on all else
    bool doDustUps = false;
    float dustUpInterval = 0;

    static ContactSettings Of(const AIActor& actor);
    void ApplyTo(AIActor& actor) const;
    // Without an effect the old one stays.
    static void Replace(VFXPool& pool, GameObject* effect);
};
