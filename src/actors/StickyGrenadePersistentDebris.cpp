#include "actors/StickyGrenadePersistentDebris.h"

CLASS(StickyGrenadePersistentDebris, OrvikBehaviour, explosionData);

void StickyGrenadePersistentDebris::InitializeSelf(StickyGrenadeBuff* source) { NotBuiltYet(); }
