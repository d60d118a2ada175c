#pragma once
#include "engine/fsm/ScriptrailFsm.h"

class PlayerController;
class RoomHandler;
class TalkDoerLite;

// An action of a character: it knows who that is, and who is talking.
class NpcAction : public ScriptAction {
protected:
    // These are null when there is none.
    TalkDoerLite* Npc() const;
    PlayerController* TalkingPlayer() const;
    PlayerController* TalkingOrLeadingPlayer() const;
    RoomHandler* NpcRoom() const;  // where the character stands now
    RoomHandler* OwnerRoom() const;
    // Of the character's body, or of its sprite.
    Vector2 NpcCenter() const;

    // Writes into a variable of the machine, when it has it.
    template <class T>
    void SetVariable(std::string_view name, T value) const {
        if (T* variable = Fsm()->FindVariable<T>(name)) *variable = std::move(value);
    }
};
