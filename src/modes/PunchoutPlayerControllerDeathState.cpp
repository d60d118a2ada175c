#include "modes/PunchoutPlayerControllerDeathState.h"

CLASS(PunchoutPlayerControllerDeathState, PunchoutGameActorState);

void PunchoutPlayerControllerDeathState::Start() { NotBuiltYet(); }
void PunchoutPlayerControllerDeathState::Update() { NotBuiltYet(); }
void PunchoutPlayerControllerDeathState::Stop() { NotBuiltYet(); }
