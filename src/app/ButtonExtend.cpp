/*
 * Gives ButtonExtend its class entry, with Button as the base.
 */
#include "app/ButtonExtend.h"

CLASS(ButtonExtend, Button);
