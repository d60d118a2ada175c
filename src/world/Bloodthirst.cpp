/*
 * Registers Bloodthirst as a Component, with no fields listed.
 */
#include "world/Bloodthirst.h"

CLASS(Bloodthirst, Component);

void Bloodthirst::WhenCreated() { NotBuiltYet(); }
