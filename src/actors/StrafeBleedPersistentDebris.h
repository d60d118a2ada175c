#pragma once
#include "core/OrvikBehaviour.h"

class ExplosionData;
class StrafeBleedBuff;

// The same mark on a wall that the shot hit instead.
class StrafeBleedPersistentDebris : public OrvikBehaviour {
public:
    Ref<ExplosionData> explosionData;
    float CascadeTime = 3;

    void InitializeSelf(StrafeBleedBuff* source);

    void EachFrame() override;
};
