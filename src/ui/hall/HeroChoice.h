#pragma once
#include "engine/Core.h"

class Foyer;

// The player walks over the figures of the hall, until he has chosen one.
FreeRoutine ChooseHero(Ref<Foyer> hall);
