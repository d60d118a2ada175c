#pragma once
#include "world/BasicTrapController.h"

// A floor that opens into a pit while it is active.
class PitTrapController : public BasicTrapController {};
