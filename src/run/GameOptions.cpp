#include "run/GameOptions.h"

CLASS(GameOptions, Object);
