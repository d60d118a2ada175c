#pragma once
#include "engine/fsm/ScriptAction.h"
#include "text/actions/NpcAction.h"

class RoomHandler;
class TalkDoerLite;

// Turns a character into an enemy.
class BecomeHostile : public NpcAction {
public:
    ScriptString enemyGuid;
    Ref<TalkDoerLite> alternativeTarget;  // instead of the owner

    void OnEnter() override;
};

// Whether a player has been in a room.
class CheckRoomVisited : public ScriptAction {
public:
    std::string HasVisited, HasNotVisited;
    Ref<RoomHandler> targetRoom;  // given by who sets up the machine

    void OnEnter() override;
};

// Shows or hides a character, with its shadow and its body.
class SetNpcVisibility : public ScriptAction {
public:
    ScriptBool visible = true;

    void OnEnter() override;
    static void SetVisible(TalkDoerLite* talkDoer, bool visible);
};
