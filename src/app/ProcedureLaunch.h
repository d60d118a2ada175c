/*
 * Declares the state that does its reading on entry and then watches the hub's load and the clock.
 */
#pragma once
#include "app/ProcedureCoreBase.h"

class SceneLoad;

// Reads the configuration and the data tables while the hub loads.
class ProcedureLaunch : public ProcedureCoreBase {
public:
    std::string Name() const override { return "启动流程"; }

    void OnEnter(Fsm<ProcedureComponent>* fsm, Object* data) override;
    void OnUpdate(Fsm<ProcedureComponent>* fsm) override;

private:
    static void InitConfig();
    static void GreetLastPlayer();
    static void InitDataTables();
    static void LoadDataTables();
    void ChangeToFoyerScene();
    static void ApplySetting();

    float startTime = 0;
    // Null until OnEnter has started the load, and OnUpdate uses it unchecked.
    Ref<SceneLoad> loadingOp;
};
