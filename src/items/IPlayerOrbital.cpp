#include "items/IPlayerOrbital.h"
