/*
 * Points to the device in use, or to an idle one made on first need, so it is never null.
 */
#include "engine/gfx/Device.h"

namespace {
Device& Idle() {
    static Device device;
    return device;
}
}  // namespace

Device* Device::s_current = &Idle();

void Device::SetCurrent(Device* device) { s_current = device ? device : &Idle(); }
