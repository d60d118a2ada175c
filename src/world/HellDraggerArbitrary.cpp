/*
 * Registers the behaviour with HellDragVFX as its one listed field.
 */
#include "world/HellDraggerArbitrary.h"

CLASS(HellDraggerArbitrary, OrvikBehaviour, HellDragVFX);

void HellDraggerArbitrary::Do(PlayerController* enteredPlayer) { NotBuiltYet(); }
