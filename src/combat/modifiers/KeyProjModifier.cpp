/*
 * Registers two components that carry no data or behaviour.
 */
#include "combat/modifiers/KeyProjModifier.h"

CLASS(DuzEvudir, Component);

CLASS(KeyProjModifier, Component);
