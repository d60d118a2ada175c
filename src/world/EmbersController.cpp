/*
 * Registers the vortex list and the scale and speed of the vortices.
 */
#include "world/EmbersController.h"

CLASS(EmbersController, Component, AdditionalVortices, VortexScale, VortexSpeed);
