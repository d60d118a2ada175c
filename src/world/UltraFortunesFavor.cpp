#include "world/UltraFortunesFavor.h"

CLASS(UltraFortunesFavor, OrvikBehaviour);
