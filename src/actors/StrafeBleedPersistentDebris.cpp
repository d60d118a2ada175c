#include "actors/StrafeBleedPersistentDebris.h"

CLASS(StrafeBleedPersistentDebris, OrvikBehaviour, explosionData, CascadeTime);

void StrafeBleedPersistentDebris::InitializeSelf(StrafeBleedBuff* source) { NotBuiltYet(); }
void StrafeBleedPersistentDebris::EachFrame() { NotBuiltYet(); }
