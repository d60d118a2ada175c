/*
 * Declares the flags as an enumeration whose zero value is NONE.
 */
#pragma once
#include "engine/Core.h"

ENUM(TombrelFlags, NONE = 0);
