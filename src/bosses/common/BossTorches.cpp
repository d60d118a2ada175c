/*
 * Turns off collisions for the torches in a room; a torch without a body is left as it is.
 */
#include "bosses/common/BossScenes.h"

#include "dungeon/rooms/RoomHandler.h"
#include "physics/SpeculativeRigidbody.h"
#include "world/breakables/TorchController.h"

void LetTorchesPass(RoomHandler* room) {
    for (const TorchController* torch : room->GetComponentsInRoom<TorchController>())
        if (torch && torch->specRigidbody()) torch->specRigidbody()->CollideWithOthers = false;
}
