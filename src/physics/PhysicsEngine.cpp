#include "physics/PhysicsEngine.h"

CLASS(PhysicsEngine, OrvikBehaviour);
