#include "run/RunData.h"

CLASS(RunData, Object, SpawnAngryToadie, HollwinInjectionRunCounts);
