#pragma once
#include "engine/core/Enum.h"

// The family of icons that shows a module's ammunition.
ENUM(GameUIAmmoTypeAmmoType, SMALL_BULLET, MEDIUM_BULLET, BEAM, GRENADE, SHOTGUN, SMALL_BLASTER, MEDIUM_BLASTER, NAIL,
     MUSKETBALL, ARROW, MAGIC, BLUE_SHOTGUN, SKULL, FISH, CUSTOM);
