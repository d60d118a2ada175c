/*
 * Names InvisibleBridgeMaker, its base class and its one field to CLASS.
 */
#include "world/InvisibleBridgeMaker.h"

CLASS(InvisibleBridgeMaker, DungeonPlaceableBehaviour, InvisiblePlatform2x2);
