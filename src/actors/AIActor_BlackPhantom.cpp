#include "actors/AIActor.h"

void AIActor::BecomeBlackPhantom() { NotBuiltYet(); }
void AIActor::UnbecomeBlackPhantom() { NotBuiltYet(); }
void AIActor::CheckForBlackPhantomness() { NotBuiltYet(); }
void AIActor::UpdateBlackPhantomShaders() { NotBuiltYet(); }
void AIActor::UpdateBlackPhantomParticles() { NotBuiltYet(); }
Routine AIActor::BurnBlackPhantomCorpse() { return NotBuiltYet(); }
