/*
 * Declares the step that queries friend requests and stays current until there is nothing left to
 * show.
 */
#pragma once
#include "app/ProcedureCoreBase.h"
#include "engine/scene/Task.h"

// Shows those who want to be friends.
class ProcedureCheckFriendRequest : public ProcedureCoreBase {
public:
    std::string Name() const override { return "检测好友申请流程"; }

    void OnEnter(Fsm<ProcedureComponent>* fsm, Object* data) override;
    void OnUpdate(Fsm<ProcedureComponent>* fsm) override;

    // Takes effect at the next OnUpdate, which makes the change of state.
    void CompleteHandle() { isHandleComplete = true; }

private:
    Task<> QueryRequests();

    bool isHandleComplete = false;
};
