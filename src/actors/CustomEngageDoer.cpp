#include "actors/CustomEngageDoer.h"

CLASS(CustomEngageDoer, OrvikBehaviour);
