#pragma once
#include "core/OrvikBehaviour.h"

class PlayerController;

// An effect over a player's head that makes room for others there.
class SmartOverheadVFXController : public OrvikBehaviour {
public:
    Vector2 offset;

    void Initialize(PlayerController* attachTarget, Vector3 offset);
};
