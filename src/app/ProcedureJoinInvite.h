#pragma once
#include "app/ProcedureCoreBase.h"

class BeInviteData;
class EventBase;

// Joins the room of a friend who invited the player; the data are a BeInviteData.
class ProcedureJoinInvite : public ProcedureCoreBase {
public:
    std::string Name() const override { return "加入被邀请房间流程"; }

    void OnEnter(Fsm<ProcedureComponent>* fsm, Object* data) override;
    void OnLeave(Fsm<ProcedureComponent>* fsm) override;

    void EnterGame();

private:
    static FreeRoutine Join(Ref<BeInviteData> invitation);
    void OnJoinRoomSuccess(Object* sender, EventBase* event);
    void OnJoinRoomFail(Object* sender, EventBase* event);

    Ref<BeInviteData> beInviteData;
};
