#pragma once
#include "engine/Core.h"

class AIActor;
class ParticleSystem;

// The powder that burns about the huge skull, and the trail that it leaves.
struct SkullPowder {
    Ref<ParticleSystem> main, trail;

    static SkullPowder Of(const AIActor& skull);
    void SetEmits(bool value) const;
};
