#pragma once
#include "core/OrvikBehaviour.h"

class VivOdiKnifeController : public OrvikBehaviour {
public:
    Ref<GameObject> ReticleQuad;  // shows where a knife will fly

    // Whether this is a knife that sticks in a wall, which is an enemy by itself.
    static bool IsKnife(const AIActor* enemy);
};
