#include "items/allies/IPlayerOrbital.h"
