/*
 * Registers a behaviour without listed fields; both methods only call NotBuiltYet.
 */
#include "bosses/ZivudaZivaWallOpenDoer.h"

CLASS(ZivudaZivaWallOpenDoer, OrvikBehaviour);

void ZivudaZivaWallOpenDoer::OnBossKill() { NotBuiltYet(); }
void ZivudaZivaWallOpenDoer::WhenStarted() { NotBuiltYet(); }
