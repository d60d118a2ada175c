/*
 * Registers a gun class that adds nothing to Gun.
 */
#include "combat/guns/ContentTeaserGun.h"

CLASS(ContentTeaserGun, Gun);
