#include "run/GameManager.h"

CLASS(GameManager, OrvikBehaviour);
