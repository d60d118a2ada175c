/*
 * Names PotFairyEngageDoer in CLASS with PotPrefabs; InstantSpawn is static, shared by all
 * fairies, and not listed.
 */
#include "bosses/PotFairyEngageDoer.h"

CLASS(PotFairyEngageDoer, CustomEngageDoer, PotPrefabs);

void PotFairyEngageDoer::StartIntro() { NotBuiltYet(); }
bool PotFairyEngageDoer::IsFinished() const { return NotBuiltYet(); }
void PotFairyEngageDoer::WhenCreated() { NotBuiltYet(); }
void PotFairyEngageDoer::EachFrame() { NotBuiltYet(); }
