/*
 * Makes TileSpriteClipper known to the engine with its clipping settings.
 */
#include "world/TileSpriteClipper.h"

CLASS(TileSpriteClipper, OrvikBehaviour, doOptimize, updateEveryFrame, clipMode, clipY);
