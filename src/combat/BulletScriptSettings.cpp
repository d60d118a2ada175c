/*
 * Gives the RECORD macro all four flags of BulletScriptSettings.
 */
#include "combat/BulletScriptSettings.h"

RECORD(BulletScriptSettings, overrideMotion, preventPooling, surviveRigidbodyCollisions, surviveTileCollisions);
