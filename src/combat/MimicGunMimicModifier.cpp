/*
 * Registers the modifier as a plain Component with no fields in the list.
 */
#include "combat/MimicGunMimicModifier.h"

CLASS(MimicGunMimicModifier, Component);
