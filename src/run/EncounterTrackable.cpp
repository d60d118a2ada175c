#include "run/EncounterTrackable.h"

CLASS(EncounterTrackable, OrvikBehaviour);
