#pragma once
#include "core/OrvikBehaviour.h"

class VivOdiKnifeController : public OrvikBehaviour {
public:
    Ref<GameObject> ReticleQuad;  // shows where a knife will fly
};
