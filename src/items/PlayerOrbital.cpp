#include "items/PlayerOrbital.h"

CLASS(PlayerOrbital, OrvikBehaviour);
