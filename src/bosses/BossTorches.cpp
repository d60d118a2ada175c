/*
 * Turns off CollideWithOthers on the body of each torch found in the room, passing over torches
 * without one.
 */
#include "bosses/BossTorches.h"

#include "dungeon/RoomHandler.h"
#include "physics/SpeculativeRigidbody.h"
#include "world/TorchController.h"

// The room must not be null, as it is used without a check.
void LetTorchesPass(RoomHandler* room) {
    for (const TorchController* torch : room->GetComponentsInRoom<TorchController>())
        if (torch && torch->specRigidbody()) torch->specRigidbody()->CollideWithOthers = false;
}
