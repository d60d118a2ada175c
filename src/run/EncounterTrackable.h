#pragma once
#include "core/OrvikBehaviour.h"

class EncounterTrackable : public OrvikBehaviour {
public:
};
