/*
 * Finds how high the uppermost living player is and keeps a wanted height inside the helicopter's
 * room.
 */
#include "bosses/tower/HelicopterHeight.h"

#include "actors/AIActor.h"
#include "actors/HealthHaver.h"
#include "dungeon/cells/CellArea.h"
#include "dungeon/rooms/RoomHandler.h"
#include "physics/PixelCollider.h"
#include "physics/SpeculativeRigidbody.h"
#include "player/PlayerController.h"
#include "run/GameManager.h"

float HelicopterHeight::OfUpperPlayer() {
    // Heights below 0 also come out as 0, since the search starts there.
    float height = 0;
    for (const PlayerController* player : GameManager::Instance()->AllPlayers())
        if (player && player->healthHaver()->IsAlive())
            height = std::max(height, player->specRigidbody()->UnitCenter().y);
    return height;
}

float HelicopterHeight::InRoom(const AIActor& helicopter, float height) {
    const SpeculativeRigidbody& body = *helicopter.specRigidbody();
    // From the center to the top of the hitbox. With a room top of 40 and 3 for this half, the
    // center stays at 37 or lower.
    const float upperHalf = body.HitboxPixelCollider()->UnitTopRight().y - body.UnitCenter().y;
    return std::min(height, helicopter.parentRoom->area->UnitTop() - upperHalf);
}
