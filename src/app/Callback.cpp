/*
 * Gives Callback its class entry, with Object as the base.
 */
#include "app/Callback.h"

CLASS(Callback, Object);
