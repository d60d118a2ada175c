/*
 * Defines the ways in which a gun can be held, with AutoDetect for a gun that does not fix one.
 */
#pragma once
#include "engine/core/Enum.h"

/* The numbers are written out, so a new entry does not shift the others. AutoDetect is 0 and is
   therefore what a zero-initialized value means. */
ENUM(GunHandedness, AutoDetect = 0, TwoHanded = 1, OneHanded = 2, HiddenOneHanded = 3, NoHanded = 4);
