#include "actors/AIActor.h"

void AIActor::HandleReinforcementFallIntoRoom(float delay) { NotBuiltYet(); }
bool AIActor::IsOverPit() const { return NotBuiltYet(); }
void AIActor::Fall() { NotBuiltYet(); }
void AIActor::RecoverFromFall() { NotBuiltYet(); }
void AIActor::UpdateTurboMode() { NotBuiltYet(); }
void AIActor::OnPlayerEntered(PlayerController* enterer) { NotBuiltYet(); }
