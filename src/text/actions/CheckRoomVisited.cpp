/*
 * Sends HasVisited when targetRoom is set and no longer obscured; a null room counts as not
 * visited.
 */
#include "text/actions/KnownActions.h"

#include "dungeon/rooms/RoomHandler.h"

CLASS(CheckRoomVisited, ScriptAction, HasVisited, HasNotVisited);

void CheckRoomVisited::OnEnter() {
    const bool isKnown = targetRoom && targetRoom->visibility() != RoomHandler::VisibilityStatus::OBSCURED;
    SendEvent(isKnown ? HasVisited : HasNotVisited);
    Finish();
}
