#pragma once
#include "engine/Core.h"

// Lets rolling players slide over it.
class SlideSurface : public Component {};
