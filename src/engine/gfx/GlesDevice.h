#pragma once
#include "engine/gfx/Device.h"

// Draws by OpenGL ES 3.0, in the context that is current when it is made. Null, and an error in the log, when the
// context can't do that.
std::unique_ptr<Device> NewGlesDevice();
