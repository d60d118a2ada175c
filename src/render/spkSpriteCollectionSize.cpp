/*
 * Names the fields of spkSpriteCollectionSize for the RECORD macro.
 */
#include "render/spkSpriteCollectionSize.h"

RECORD(spkSpriteCollectionSize, type, orthoSize, pixelsPerMeter, width, height);
