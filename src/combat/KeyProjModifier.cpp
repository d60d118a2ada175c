#include "combat/KeyProjModifier.h"

CLASS(KeyProjModifier, Component);
