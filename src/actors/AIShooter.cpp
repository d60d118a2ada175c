#include "actors/AIShooter.h"

CLASS(AIShooter, OrvikBehaviour);
