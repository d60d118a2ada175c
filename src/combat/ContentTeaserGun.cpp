/*
 * Ties ContentTeaserGun to its base Gun through the CLASS macro and lists no fields of its own.
 */
#include "combat/ContentTeaserGun.h"

CLASS(ContentTeaserGun, Gun);
