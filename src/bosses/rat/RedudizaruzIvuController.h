/*
 * Holds objects and shake settings as public data, with no logic of its own.
 */
#pragma once
#include "core/OrvikBehaviour.h"
#include "view/ScreenShakeSettings.h"

// What the rat's patterns need.
class RedudizaruzIvuController : public OrvikBehaviour {
public:
    std::vector<Ref<GameObject>> MouseTraps;
    Ref<GameObject> ReticleQuad;
    ScreenShakeSettings cheeseSlamScreenShake;
};
