#pragma once
#include "app/Fsm.h"

class ProcedureComponent;

// A step of the application's start-up, or what follows it. Overriding methods call these.
class ProcedureCoreBase : public IFsmState<ProcedureComponent> {
public:
    virtual std::string Name() const = 0;
    ProcedureComponent* Owner() const override { return m_owner; }

    void OnInit(Fsm<ProcedureComponent>* fsm) override;
    void OnEnter(Fsm<ProcedureComponent>* fsm, Object* data) override;
    void OnUpdate(Fsm<ProcedureComponent>* fsm) override {}
    void OnLeave(Fsm<ProcedureComponent>* fsm) override {}

protected:
    // In green.
    static void LogInfo(const std::string& msg);

private:
    ProcedureComponent* m_owner = nullptr;  // holds the machine
};
