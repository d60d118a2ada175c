/*
 * Drives a state machine through three small states that write each call into their owner's log,
 * so that one string shows the whole order of events.
 */
#include "app/Fsm.h"

#include <gtest/gtest.h>

namespace {
class MachineOwner : public Object {
public:
    std::string log;
};
CLASS(MachineOwner, Object);

class PlainState : public IFsmState<MachineOwner> {
public:
    MachineOwner* Owner() const override { return nullptr; }
    void OnInit(Fsm<MachineOwner>*) override {}
    void OnEnter(Fsm<MachineOwner>* fsm, Object* data) override { fsm->Owner()->log += data ? " +data" : " +"; }
    void OnUpdate(Fsm<MachineOwner>* fsm) override { fsm->Owner()->log += " ."; }
    void OnLeave(Fsm<MachineOwner>* fsm) override { fsm->Owner()->log += " -"; }
};
CLASS(PlainState, Object);

class LastState : public PlainState {};
CLASS(LastState, PlainState);

// Goes on as soon as it is entered.
class HastyState : public PlainState {
public:
    // Changes state from within its own entry, so the machine must cope with a nested change.
    void OnEnter(Fsm<MachineOwner>* fsm, Object* data) override {
        PlainState::OnEnter(fsm, data);
        fsm->ChangeState<LastState>(data);
    }
};
CLASS(HastyState, PlainState);
}  // namespace

TEST(FsmTest, ChangesItsStateAtOnce) {
    Ref<MachineOwner> owner = New<MachineOwner>();
    Ref<Fsm<MachineOwner>> fsm = New<Fsm<MachineOwner>>(
        owner.Get(), std::vector<Ref<IFsmState<MachineOwner>>>{New<PlainState>(), New<HastyState>(), New<LastState>()},
        "Test");
    EXPECT_EQ(fsm->FullName(), "MachineOwner.Test");

    fsm->ChangeState<PlainState>();  // not started yet
    fsm->Start<PlainState>();
    fsm->ChangeState<PlainState>(owner);  // already there
    fsm->Update(0, 0);
    fsm->ChangeState<HastyState>(owner);
    fsm->Update(0, 0);
    // Start gives " +" and the update " ."; the change then leaves the first state, enters the
    // hasty one, leaves it and enters the last. The two changes marked above add nothing.
    EXPECT_EQ(owner->log, " + . - +data - +data .");
    EXPECT_EQ(fsm->CurrentState(), fsm->GetState<LastState>());

    fsm->ShutDown();
    fsm->Update(0, 0);
    // Shutting down doesn't even log a leave, and later updates are ignored.
    EXPECT_EQ(owner->log, " + . - +data - +data .");
}
