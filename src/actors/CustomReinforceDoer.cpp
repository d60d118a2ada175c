#include "actors/CustomReinforceDoer.h"

CLASS(CustomReinforceDoer, OrvikBehaviour);
