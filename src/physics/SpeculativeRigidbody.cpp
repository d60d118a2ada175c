#include "physics/SpeculativeRigidbody.h"

CLASS(SpeculativeRigidbody, OrvikBehaviour);

Vector2 SpeculativeRigidbody::UnitCenter() const { return NotBuiltYet(); }
