#pragma once
#include "app/ProcedureCoreBase.h"
#include "core/WaitingSign.h"
#include "engine/scene/Task.h"

class BeInviteData;
class EventBase;
class IUILoginOfflineContinueStrategy;
struct SDKBillboardOpenResponse;

// The player chooses what to play.
class ProcedureModeSelect : public ProcedureCoreBase {
public:
    std::string Name() const override { return "模式选择流程"; }

    void OnEnter(Fsm<ProcedureComponent>* fsm, Object* data) override;
    void OnLeave(Fsm<ProcedureComponent>* fsm) override;

    void EnterGame();

private:
    void OnReady(Object* sender, EventBase* event) { EnterGame(); }
    void OnJoinRoomSuccess(Object* sender, EventBase* event);
    void OnJoinRoomFail(Object* sender, EventBase* event);
};

// Waits until the title was reached.
class ProcedureBeforeWirLogin : public ProcedureCoreBase {
public:
    std::string Name() const override { return "登录之前流程"; }

    void OnUpdate(Fsm<ProcedureComponent>* fsm) override;
};

// The game is played.
class ProcedureGame : public ProcedureCoreBase {
public:
    std::string Name() const override { return "游戏中流程"; }

    void OnEnter(Fsm<ProcedureComponent>* fsm, Object* data) override;
};

// Shows the announcements, and doesn't wait for them.
class ProcedureCheckBillboard : public ProcedureCoreBase {
public:
    std::string Name() const override { return "检测公告流程"; }

    void OnEnter(Fsm<ProcedureComponent>* fsm, Object* data) override;
    void OnUpdate(Fsm<ProcedureComponent>* fsm) override;

    // Says why the page couldn't be shown.
    static void ShowError(const SDKBillboardOpenResponse* response);
};

// Shows those who want to be friends.
class ProcedureCheckFriendRequest : public ProcedureCoreBase {
public:
    std::string Name() const override { return "检测好友申请流程"; }

    void OnEnter(Fsm<ProcedureComponent>* fsm, Object* data) override;
    void OnUpdate(Fsm<ProcedureComponent>* fsm) override;

    void CompleteHandle() { isHandleComplete = true; }

private:
    Task<> QueryRequests();

    bool isHandleComplete = false;
    bool m_isAsking = false;  // the window is open
};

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

// Offers to go on with what was played last, or else with the run that the account has kept. Whoever knows already what
// to offer hands over its IUILoginOfflineContinueStrategy.
class ProcedureOfflineContinue : public ProcedureCoreBase {
public:
    ProcedureOfflineContinue();
    ~ProcedureOfflineContinue() override;
    std::string Name() const override { return "重进流程"; }

    void OnEnter(Fsm<ProcedureComponent>* fsm, Object* data) override;
    void OnUpdate(Fsm<ProcedureComponent>* fsm) override;
    void OnLeave(Fsm<ProcedureComponent>* fsm) override;

    void ChangeNextProcedure();

private:
    static Ref<IUILoginOfflineContinueStrategy> StrategyOfLastMode();
    void Ask(IUILoginOfflineContinueStrategy* strategy);
    void HandleAnswer(bool canContinue);

    Ref<IUILoginOfflineContinueStrategy> m_CurrentContinueStratrgy;  // null when there is no other to ask
    bool m_isKeptRunNext = false;                                    // to be asked about, when there is no room
    bool m_isWaiting = false;                                        // until he goes elsewhere
    std::optional<WaitingSign> m_waiting;                            // for the answer
    float m_end = 0;                                                 // of the patience with it
};
