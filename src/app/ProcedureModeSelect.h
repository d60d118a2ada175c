/*
 * Declares the state that listens for the outcome of the player's choice.
 */
#pragma once
#include "app/ProcedureCoreBase.h"

class EventBase;

// The player chooses what to play.
class ProcedureModeSelect : public ProcedureCoreBase {
public:
    std::string Name() const override { return "模式选择流程"; }

    void OnEnter(Fsm<ProcedureComponent>* fsm, Object* data) override;
    void OnLeave(Fsm<ProcedureComponent>* fsm) override;

    void EnterGame();

private:
    // Shared by the single mode and the created room, since neither needs anything from its event.
    void OnReady(Object* sender, EventBase* event) { EnterGame(); }
    void OnJoinRoomSuccess(Object* sender, EventBase* event);
    void OnJoinRoomFail(Object* sender, EventBase* event);
};
