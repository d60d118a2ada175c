/*
 * Registers a behaviour with one effect field; both methods only call NotBuiltYet.
 */
#include "bosses/ZivuvezIvovOutroDoer.h"

CLASS(ZivuvezIvovOutroDoer, OrvikBehaviour, CrowVFX);

void ZivuvezIvovOutroDoer::TriggerSequence() { NotBuiltYet(); }
void ZivuvezIvovOutroDoer::WhenStarted() { NotBuiltYet(); }
