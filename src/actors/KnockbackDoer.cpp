#include "actors/KnockbackDoer.h"

CLASS(KnockbackDoer, OrvikBehaviour);
