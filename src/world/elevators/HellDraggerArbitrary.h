#pragma once
#include "core/OrvikBehaviour.h"

class PlayerController;

// Drags a player down. What follows is the caller's affair.
class HellDraggerArbitrary : public OrvikBehaviour {
public:
    Ref<GameObject> HellDragVFX;

    void Do(PlayerController* enteredPlayer);

private:
    static Routine HandleGrabbyGrab(Ref<PlayerController> grabbedPlayer);
};
