/*
 * Registers two component classes, neither of them with fields in its list.
 */
#include "combat/KeyProjModifier.h"

CLASS(DuzEvudir, Component);

CLASS(KeyProjModifier, Component);
