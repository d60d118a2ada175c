#include "modes/PunchoutPlayerControllerFakeDeathState.h"

CLASS(PunchoutPlayerControllerFakeDeathState, PunchoutGameActorState);

void PunchoutPlayerControllerFakeDeathState::Start() { NotBuiltYet(); }
void PunchoutPlayerControllerFakeDeathState::Update() { NotBuiltYet(); }
void PunchoutPlayerControllerFakeDeathState::Stop() { NotBuiltYet(); }
