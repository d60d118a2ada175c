/*
 * Registers the light stamp's three own fields on top of ObjectStampData.
 */
#include "dungeon/LightStampData.h"

CLASS(LightStampData, ObjectStampData, CanBeTopWallLight, CanBeCenterLight, FallbackIndex);
