#include "actors/HealthHaver.h"

CLASS(HealthHaver, OrvikBehaviour);

bool HealthHaver::IsAlive() const { return NotBuiltYet(); }
