/*
 * Ties the marker to Component through the CLASS macro. It has no fields, so its presence on an
 * object is all it can tell.
 */
#include "combat/DuzEvudir.h"

CLASS(DuzEvudir, Component);
