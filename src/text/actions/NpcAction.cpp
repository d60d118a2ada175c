/*
 * Finds the character, the player and the room that an action deals with, starting from the owner
 * of its machine. Nothing is cached, so the answers follow whoever is talking at the moment of the
 * call.
 */
#include "text/actions/NpcAction.h"

#include "dungeon/Vector3Extensions_Cells.h"
#include "dungeon/rooms/RoomHandler.h"
#include "physics/SpeculativeRigidbody.h"
#include "player/PlayerController.h"
#include "render/spkBaseSprite.h"
#include "run/GameManager.h"
#include "run/WhoPlays.h"
#include "text/TalkDoerLite.h"

CLASS(NpcAction, ScriptAction);

TalkDoerLite* NpcAction::Npc() const { return Owner()->GetComponent<TalkDoerLite>(); }

PlayerController* NpcAction::TalkingPlayer() const {
    const TalkDoerLite* npc = Npc();
    return npc ? npc->TalkingPlayer() : nullptr;
}

// For actions that may also run while nobody is talking.
PlayerController* NpcAction::TalkingOrLeadingPlayer() const {
    PlayerController* player = TalkingPlayer();
    return player ? player : LeadingPlayer();
}

RoomHandler* NpcAction::NpcRoom() const {
    const TalkDoerLite* npc = Npc();
    return npc ? npc->GetAbsoluteParentRoom() : nullptr;
}

// Goes by the owner's position, so it also works for owners without a TalkDoerLite.
RoomHandler* NpcAction::OwnerRoom() const {
    return Vector3Extensions::GetAbsoluteRoom(Owner()->transform()->Position());
}

// Unlike the lookups above, this needs the owner to be a character.
Vector2 NpcAction::NpcCenter() const {
    const TalkDoerLite* npc = Npc();
    return npc->specRigidbody() ? npc->specRigidbody()->UnitCenter() : npc->sprite()->WorldCenter();
}
