/*
 * Declares the state that starts play on entry and adds no update.
 */
#pragma once
#include "app/ProcedureCoreBase.h"

// The game is played.
class ProcedureGame : public ProcedureCoreBase {
public:
    std::string Name() const override { return "游戏中流程"; }

    void OnEnter(Fsm<ProcedureComponent>* fsm, Object* data) override;
};
