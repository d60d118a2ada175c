/*
 * Holds the calls that begin and end a room's darkness. Both take the same four arguments; the
 * Routine has the first three in common with them and a direction flag in place of the sound.
 */
#include "dungeon/RoomHandler.h"

void RoomHandler::BecomeTerrifyingDarkRoom(float duration, float goalIntensity, float lightIntensity,
                                           const std::string& soundEvent) {
    NotBuiltYet();
}

void RoomHandler::EndTerrifyingDarkRoom(float duration, float goalIntensity, float lightIntensity,
                                        const std::string& soundEvent) {
    NotBuiltYet();
}

Routine RoomHandler::HandleBecomeTerrifyingDarkRoom(float duration, float goalIntensity, float lightIntensity,
                                                    bool reverse) {
    return NotBuiltYet();
}
