#pragma once
#include "world/BasicTrapController.h"

// Fires one projectile each time that it is set off.
class ProjectileTrapController : public BasicTrapController {};
