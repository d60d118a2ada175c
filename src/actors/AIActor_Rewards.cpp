#include "actors/AIActor.h"

void AIActor::HandleRewards() { NotBuiltYet(); }
void AIActor::HandleLootPinata(int additionalMetas) { NotBuiltYet(); }
