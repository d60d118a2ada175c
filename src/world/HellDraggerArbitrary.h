/*
 * Declares a behaviour that is handed a player and holds one effect.
 */
#pragma once
#include "core/OrvikBehaviour.h"

class PlayerController;

// Drags a player down.
class HellDraggerArbitrary : public OrvikBehaviour {
public:
    Ref<GameObject> HellDragVFX;

    void Do(PlayerController* enteredPlayer);
};
