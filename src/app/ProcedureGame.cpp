/*
 * Loads the game options and then has GameManager enter the main scene, both as soon as the state
 * is entered.
 */
#include "app/Procedures.h"

#include "run/GameManager.h"
#include "run/GameOptions.h"

CLASS(ProcedureGame, ProcedureCoreBase);

void ProcedureGame::OnEnter(Fsm<ProcedureComponent>* fsm, Object* data) {
    ProcedureCoreBase::OnEnter(fsm, data);
    Log::Message("ProcedureGame => OnEnter!!");
    GameOptions::Load();
    GameManager::Instance()->EnterMainScene(true);
}
